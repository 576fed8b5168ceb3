namespace Client;

/// <summary>What the artists chose for rarities, classes, offers and frames.</summary>
public sealed class IconTables
{
    public List<string> FrameList = [];
    public List<Sprite> FameSprite = [], OfferImages = [];
    public List<SpinRarityLayoutColor> SpinnerRairtyColors = [];
    public List<RarityLayoutColor> RairtyColors = [], QuorrelRairtyColors = [];
    public List<HeroCardColor> HeroCardRairtyColors = [], HeroCardRairtyColorsRoleReveal = [];
    public List<HeroCardType> HeroTypes = [];
    public List<Color> IconicColors = [];
}
