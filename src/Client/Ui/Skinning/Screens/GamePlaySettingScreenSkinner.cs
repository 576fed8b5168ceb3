/*
 * Ties the images, texts and tabs of the match settings to skin entries and adds no logic to
 * UISkinner.
 */
namespace Client;

/// <summary>Applies the skin to the match settings.</summary>
public sealed class GamePlaySettingScreenSkinner : UISkinner
{
    [Look("GamePlaySettingScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("GamePlaySettingScreenSkinnerData.HeaderIcon")] Graphic? headerIcon;
    [Look("GamePlaySettingScreenSkinnerData.OverlayBg")] Graphic? overlayBg;
    /// <summary>
    /// The save and reset buttons are dressed as separate images and texts, not by state as a
    /// ButtonSkinner would do it.
    /// </summary>
    [Look("GamePlaySettingScreenSkinnerData.SaveButtonImg")] Graphic? SaveButtonImg;
    [Look("GamePlaySettingScreenSkinnerData.ResetButtonImg")] Graphic? ResetButtonImg;
    [Look("GamePlaySettingScreenSkinnerData.HeaderTxt")] Label? headerTxt;
    [Look("GamePlaySettingScreenSkinnerData.SaveButtonTxt")] Label? SaveButtonTxt;
    [Look("GamePlaySettingScreenSkinnerData.ResetButtonTxt")] Label? ResetButtonTxt;
    [Look("GamePlaySettingScreenSkinnerData.Errorxt")] Label? Errorxt;
    [Look("GamePlaySettingScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
