namespace Client;

/// <summary>Dresses an unlocked item in the skin's looks.</summary>
public sealed class ItemUnlockScreenSkinner : UISkinner
{
    [Look("ItemUnlockScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("ItemUnlockScreenSkinnerData.WindowBg")] Graphic? windowBg;
    [Look("ItemUnlockScreenSkinnerData.HeaderFont")] Label? headerTxt;
}
