namespace Client;

/// <summary>Colours and images for rarities, hero classes, offers and the like, as set in the content.</summary>
public sealed class IconTables
{
    public List<Template> StarBackgrounds = [];

    /// <summary>Ids of the profile frames, the best one first. <see cref="FameSprite"/> has their images in the same order.</summary>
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
