namespace Client;

/// <summary>Applies the skin to the shop.</summary>
public sealed class StoreScreenSkinner : UISkinner
{
    [Look("StoreScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("StoreScreenSkinnerData.HeaderFont")] Label? headerTxt;
    [Look("StoreScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
