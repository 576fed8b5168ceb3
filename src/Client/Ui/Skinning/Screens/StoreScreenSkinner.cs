namespace Client;

/// <summary>Dresses the shop in the skin's looks.</summary>
public sealed class StoreScreenSkinner : UISkinner
{
    [Look("StoreScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("StoreScreenSkinnerData.HeaderFont")] Label? headerTxt;
    [Look("StoreScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
