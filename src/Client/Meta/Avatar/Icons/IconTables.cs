namespace Client;

/// <summary>What the artists chose for rarities, classes, offers and frames.</summary>
public sealed class IconTables
{
    public List<Template> StarBackgrounds = [];
    public List<string> FrameList = [];
    public List<Sprite> FameSprite = [], OfferImages = [];
    public List<SpinRarityLayoutColor> SpinnerRairtyColors = [];
    public List<RarityLayoutColor> RairtyColors = [], QuorrelRairtyColors = [];
    public List<PodRarityInfo> PodRairtyLayout = [];
    public List<HeroCardColor> HeroCardRairtyColors = [], HeroCardRairtyColorsRoleReveal = [];
    public List<HeroCardType> HeroTypes = [];
    public List<StoreCard> StoreCardColorData = [], OfferPopupColorData = [];
    public List<Color> GurenteedCardColorList = [], GurenteedCardTxtColorList = [], IconicColors = [];
    public List<CharacterColorInfo> CharColorList = [];
}
