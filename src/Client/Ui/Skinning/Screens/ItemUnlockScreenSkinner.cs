namespace Client;

/// <summary>Applies the skin to the popup that shows what experience unlocks.</summary>
public sealed class ItemUnlockScreenSkinner : UISkinner
{
    [Look("ItemUnlockScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("ItemUnlockScreenSkinnerData.WindowBg")] Graphic? windowBg;
    [Look("ItemUnlockScreenSkinnerData.HeaderFont")] Label? headerTxt;
}
