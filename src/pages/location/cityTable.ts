/** The prefecture-level divisions and the four municipalities, by the first letter of their pinyin: name, code and pinyin. */
const cities = `
阿拉善盟 152900 Alashanmeng
鞍山市 210300 Anshan
安庆市 340800 Anqing
安阳市 410500 Anyang
阿坝藏族羌族自治州 513200 Aba
安顺市 520400 Anshun
阿里地区 542500 Ali
安康市 610900 Ankang
阿克苏地区 652900 Akesu
阿勒泰地区 654300 Aletai
北京市 110000 Beijing
保定市 130600 Baoding
包头市 150200 Baotou
巴彦淖尔市 150800 Bayannaoer
本溪市 210500 Benxi
白山市 220600 Baishan
白城市 220800 Baicheng
蚌埠市 340300 Bangbu
滨州市 371600 Binzhou
北海市 450500 Beihai
百色市 451000 Baise
巴中市 511900 Bazhong
毕节地区 522400 Bijie
保山市 530500 Baoshan
宝鸡市 610300 Baoji
白银市 620400 Baiyin
博尔塔拉蒙古自治州 652700 Boertala
巴音郭楞蒙古自治州 652800 Bayinguoleng
亳州市 341600 Bozhou
重庆市 500000 Chongqing
承德市 130800 Chengde
沧州市 130900 Cangzhou
长治市 140400 Changzhi
赤峰市 150400 Chifeng
朝阳市 211300 Chaoyang
长春市 220100 Changchun
常州市 320400 Changzhou
滁州市 341100 Chuzhou
巢湖市 341400 Chaohu
池州市 341700 Chizhou
长沙市 430100 Changsha
常德市 430700 Changde
郴州市 431000 Chenzhou
潮州市 445100 Chaozhou
崇左市 451400 Chongzuo
成都市 510100 Chengdu
楚雄彝族自治州 532300 Chuxiong
昌都地区 542100 Changdu
昌吉回族自治州 652300 Changji
大同市 140200 Datong
大连市 210200 Dalian
丹东市 210600 Dandong
大庆市 230600 Daqing
大兴安岭地区 232700 Daxinganling
东营市 370500 Dongying
德州市 371400 Dezhou
东莞市 441900 Dongguan
德阳市 510600 Deyang
达州市 511700 Dazhou
大理白族自治州 532900 Dali
德宏傣族景颇族自治州 533100 Dehong
迪庆藏族自治州 533400 Diqing
定西市 621100 Dingxi
鄂尔多斯市 150600 Eerduosi
鄂州市 420700 Ezhou
恩施土家族苗族自治州 422800 Enshi
抚顺市 210400 Fushun
阜新市 210900 Fuxin
阜阳市 341200 Fuyang
福州市 350100 Fuzhou
抚州市 361000 Fuzhou
佛山市 440600 Foshan
防城港市 450600 Fangchenggang
赣州市 360700 Ganzhou
广州市 440100 Guangzhou
桂林市 450300 Guilin
贵港市 450800 Guigang
广元市 510800 Guangyuan
广安市 511600 Guangan
甘孜藏族自治州 513300 Ganzi
贵阳市 520100 Guiyang
甘南藏族自治州 623000 Gannan
果洛藏族自治州 632600 Guoluo
固原市 640400 Guyuan
邯郸市 130400 Handan
衡水市 131100 Hengshui
菏泽市 371700 Heze
呼和浩特市 150100 Huhehaote
呼伦贝尔市 150700 Hulunbeier
葫芦岛市 211400 Huludao
哈尔滨市 230100 Haerbin
鹤岗市 230400 Hegang
黑河市 231100 Heihe
淮安市 320800 Huaian
杭州市 330100 Hangzhou
湖州市 330500 Huzhou
合肥市 340100 Hefei
淮南市 340400 Huainan
淮北市 340600 Huaibei
黄山市 341000 Huangshan
鹤壁市 410600 Hebi
黄石市 420200 Huangshi
黄冈市 421100 Huanggang
衡阳市 430400 Hengyang
怀化市 431200 Huaihua
惠州市 441300 Huizhou
河源市 441600 Heyuan
贺州市 451100 Hezhou
河池市 451200 Hechi
海口市 460100 Haikou
红河哈尼族彝族自治州 532500 Honghe
汉中市 610700 Hanzhong
海东地区 632100 Haidong
海北藏族自治州 632200 Haibei
黄南藏族自治州 632300 Huangnan
海南藏族自治州 632500 Hainan
海西蒙古族藏族自治州 632800 Haixi
哈密地区 652200 Hami
和田地区 653200 Hetiandi
晋城市 140500 Jincheng
晋中市 140700 Jinzhong
锦州市 210700 Jinzhou
吉林市 220200 Jilin
鸡西市 230300 Jixi
佳木斯市 230800 Jiamusi
嘉兴市 330400 Jiaxing
金华市 330700 Jinhua
景德镇市 360200 Jingdezhen
九江市 360400 Jiujiang
吉安市 360800 Jian
济南市 370100 Jinan
济宁市 370800 Jining
焦作市 410800 Jiaozuo
荆门市 420800 Jingmen
荆州市 421000 Jingzhou
江门市 440700 Jiangmen
揭阳市 445200 Jieyang
嘉峪关市 620200 Jiayuguan
金昌市 620300 Jinchang
酒泉市 620900 Jiuquan
开封市 410200 Kaifeng
昆明市 530100 Kunming
克拉玛依市 650200 Kelamayi
克孜勒苏柯尔克孜自治州 653000 Kezile
喀什地区 653100 Kashidi
廊坊市 131000 Langfang
临汾市 141000 Linfen
吕梁市 141100 Lvliang
辽阳市 211000 Liaoyang
辽源市 220400 Liaoyuan
连云港市 320700 Lianyungang
丽水市 331100 Lishui
六安市 341500 Liuan
龙岩市 350800 Longyan
莱芜市 371200 Laiwu
临沂市 371300 Linyi
聊城市 371500 Liaocheng
洛阳市 410300 Luoyang
漯河市 411100 Luohe
娄底市 431300 Loudi
柳州市 450200 Liuzhou
来宾市 451300 Laibin
泸州市 510500 Luzhou
乐山市 511100 Leshan
凉山彝族自治州 513400 Liangshan
六盘水市 520200 Liupanshui
丽江市 530700 Lijiang
临沧市 530900 Lincang
拉萨市 540100 Lasa
林芝地区 542600 Linzhi
兰州市 620100 Lanzhou
陇南市 621200 Longnan
临夏回族自治州 622900 Linxia
牡丹江市 231000 Mudanjiang
马鞍山市 340500 Maanshan
茂名市 440900 Maoming
梅州市 441400 Meizhou
绵阳市 510700 Mianyang
眉山市 511400 Meishan
南京市 320100 Nanjing
南通市 320600 Nantong
宁波市 330200 Ningbo
南平市 350700 Nanping
宁德市 350900 Ningde
南昌市 360100 Nanchang
南阳市 411300 Nanyang
南宁市 450100 Nanning
内江市 511000 Neijiang
南充市 511300 Nanchong
怒江傈僳族自治州 533300 Nujiang
那曲地区 542400 Naqu
盘锦市 211100 Panjin
莆田市 350300 Putian
萍乡市 360300 Pingxiang
平顶山市 410400 Pingdingshan
濮阳市 410900 Puyang
攀枝花市 510400 Panzhihua
平凉市 620800 Pingliang
普洱市 530800 Puer
秦皇岛市 130300 Qinhuangdao
齐齐哈尔市 230200 Qiqihaer
七台河市 230900 Qitaihe
衢州市 330800 Quzhou
泉州市 350500 Quanzhou
青岛市 370200 Qingdao
清远市 441800 Qingyuan
钦州市 450700 Qinzhou
黔西南布依族苗族自治州 522300 Qianxinan
黔东南苗族侗族自治州 522600 Qiandong
黔南布依族苗族自治州 522700 Qiannan
曲靖市 530300 Qujing
庆阳市 621000 Qingyang
日照市 371100 Rizhao
日喀则地区 542300 Rikaze
石家庄市 130100 Shijiazhuang
上海市 310000 Shanghai
朔州市 140600 Shuozhou
沈阳市 210100 Shenyang
四平市 220300 Siping
松原市 220700 Songyuan
双鸭山市 230500 Shuangyashan
绥化市 231200 Suihua
苏州市 320500 Suzhou
宿迁市 321300 Suqian
绍兴市 330600 Shaoxing
宿州市 341300 Suzhou
三明市 350400 Sanming
上饶市 361100 Shangrao
三门峡市 411200 Sanmenxia
商丘市 411400 Shangqiu
十堰市 420300 Shiyan
随州市 421300 Suizhou
邵阳市 430500 Shaoyang
韶关市 440200 Shaoguan
深圳市 440300 Shenzhen
汕头市 440500 Shantou
汕尾市 441500 Shanwei
三亚市 460200 Sanya
遂宁市 510900 Suining
山南地区 542200 Shannan
商洛市 611000 Shangluo
石嘴山市 640200 Shizuishan
唐山市 130200 Tangshan
太原市 140100 Taiyuan
通辽市 150500 Tongliao
铁岭市 211200 Tieling
通化市 220500 Tonghua
泰州市 321200 Taizhou
台州市 331000 Taizhou
铜陵市 340700 Tongling
泰安市 370900 Taian
铜仁地区 522200 Tongren
铜川市 610200 Tongchuan
天水市 620500 Tianshui
吐鲁番地区 652100 Tulufan
塔城地区 654200 Tachengdi
天津市 120000 Tianjin
乌海市 150300 Wuhai
乌兰察布市 150900 Wulanchabu
无锡市 320200 Wuxi
温州市 330300 Wenzhou
芜湖市 340200 Wuhu
潍坊市 370700 Weifang
威海市 371000 Weihai
武汉市 420100 Wuhan
梧州市 450400 Wuzhou
文山壮族苗族自治州 532600 Wenshan
渭南市 610500 Weinan
武威市 620600 Wuwei
吴忠市 640300 Wuzhong
乌鲁木齐市 650100 Wulumuqi
邢台市 130500 Xingtai
忻州市 140900 Xinzhou
兴安盟 152200 Xinganmeng
锡林郭勒盟 152500 Xilinguolemeng
徐州市 320300 Xuzhou
宣城市 341800 Xuancheng
厦门市 350200 Xiamen
新余市 360500 Xinyu
新乡市 410700 Xinxiang
许昌市 411000 Xuchang
信阳市 411500 Xinyang
襄樊市 420600 Xiangfan
孝感市 420900 Xiaogan
咸宁市 421200 Xianning
湘潭市 430300 Xiangtan
湘西土家族苗族自治州 433100 Xiangxi
西双版纳傣族自治州 532800 Xishuangbanna
西安市 610100 Xian
咸阳市 610400 Xianyang
西宁市 630100 Xining
阳泉市 140300 Yangquan
运城市 140800 Yuncheng
营口市 210800 Yingkou
延边朝鲜族自治州 222400 Yanbian
伊春市 230700 Yichun
盐城市 320900 Yancheng
扬州市 321000 Yangzhou
鹰潭市 360600 Yingtan
宜春市 360900 Yichun
烟台市 370600 Yantai
宜昌市 420500 Yichang
岳阳市 430600 Yueyang
益阳市 430900 Yiyang
永州市 431100 Yongzhou
阳江市 441700 Yangjiang
云浮市 445300 Yunfu
玉林市 450900 Yulin
宜宾市 511500 Yibin
雅安市 511800 Yaan
玉溪市 530400 Yuxi
延安市 610600 Yanan
榆林市 610800 Yulin
玉树藏族自治州 632700 Yushu
银川市 640100 Yinchuan
伊犁哈萨克自治州 654000 Yilihasake
张家口市 130700 Zhangjiakou
镇江市 321100 Zhenjiang
舟山市 330900 Zhoushan
漳州市 350600 Zhangzhou
淄博市 370300 Zibo
枣庄市 370400 Zaozhuang
郑州市 410100 Zhengzhou
周口市 411600 Zhoukou
驻马店市 411700 Zhumadian
株洲市 430200 Zhuzhou
张家界市 430800 Zhangjiajie
珠海市 440400 Zhuhai
湛江市 440800 Zhanjiang
肇庆市 441200 Zhaoqing
中山市 442000 Zhongshan
自贡市 510300 Zigong
资阳市 512000 Ziyang
遵义市 520300 Zunyi
昭通市 530600 Zhaotong
张掖市 620700 Zhangye
中卫市 640500 Zhongwei
`

/**
 * Here the code comes first and the name second, the other way round than in `cities`. Each code
 * ends in four zeros, because the province of a city is found by that form. The four
 * municipalities stand in both tables under the same code. The last three provinces have no city
 * in the table above, so a list of cities by province has to cope with an empty one.
 */
const provinces = `
110000 北京市
120000 天津市
130000 河北省
140000 山西省
150000 内蒙古自治区
210000 辽宁省
220000 吉林省
230000 黑龙江省
310000 上海市
320000 江苏省
330000 浙江省
340000 安徽省
350000 福建省
360000 江西省
370000 山东省
410000 河南省
420000 湖北省
430000 湖南省
440000 广东省
450000 广西壮族自治区
460000 海南省
500000 重庆市
510000 四川省
520000 贵州省
530000 云南省
540000 西藏自治区
610000 陕西省
620000 甘肃省
630000 青海省
640000 宁夏回族自治区
650000 新疆维吾尔自治区
710000 台湾省
810000 香港特别行政区
820000 澳门特别行政区
`

/**
 * One line of `cities`, with two fields derived from it. `getCityListSortedByInitialLetter` hands
 * out these very objects and not copies, so a change to one would be seen by every user of the
 * table.
 */
export interface CityRow {
  /**
   * The full name with its ending, such as 市, 地区 or 自治州. A search in Chinese compares with this
   * field, so 北京市 is found and 北京市区 is not.
   */
  city: string
  /** Six digits, as in GB/T 2260. */
  code: string
  /**
   * Derived from `code` and equal to the `code` of a row in `provinceTable`. For a municipality it
   * is the same as its own code.
   */
  provincecode: string
  /** The pinyin of the name's leading part, and its first letter. */
  short: string
  /**
   * A capital, because the pinyin is written with one. Groups compare it exactly, so a line in
   * lower case would open a group of its own.
   */
  initial: string
}
/**
 * Cities point here by `provincecode`; a province doesn't know its cities, which have to be
 * filtered out of `cityTable`.
 */
interface ProvinceRow {
  code: string
  name: string
}

/**
 * The tables begin and end with a line break, which `trim` takes away. Otherwise an empty line
 * would remain at both ends, and for the cities its missing code would make `code.slice` throw
 * while the module loads. Columns are parted by exactly one space: a second one would put an empty
 * string between them and shift what follows, and a name can't contain a space.
 */
const linesOf = (table: string) =>
  table
    .trim()
    .split('\n')
    .map(line => line.split(' '))

/**
 * Built once, when the module is first imported. `长沙市 430100 Changsha` becomes a row with province
 * code 430000, which is 湖南省, and the letter C. The letter is read from the written pinyin and not
 * worked out from the characters, so 重庆市 stands under C. Lines keep their order, and both the
 * letter groups and the search results follow it; nothing is sorted later. Pinyin is no key: 苏州市
 * and 宿州市 are both `Suzhou`, and only name and code are unique. A line without pinyin would throw
 * here on import.
 */
export const cityTable: readonly CityRow[] = linesOf(cities).map(([city, code, short]) => ({
  city,
  code,
  provincecode: `${code.slice(0, 2)}0000`,
  short,
  initial: short[0],
}))
/**
 * Keeps the order of the lines, which is by rising code. Unlike a city, a province has no pinyin,
 * so `associativeSearch` can't be used on these rows.
 */
export const provinceTable: readonly ProvinceRow[] = linesOf(provinces).map(([code, name]) => ({ code, name }))
