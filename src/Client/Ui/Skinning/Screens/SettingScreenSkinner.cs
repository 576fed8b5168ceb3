namespace Client;

/// <summary>Applies the skin to the settings screen.</summary>
public sealed class SettingScreenSkinner : UISkinner
{
    [Look("SettingScreenData.BG")] Graphic? BG;
    [Look("SettingScreenData.Icon")] Graphic? icon;
    [Look("SettingScreenData.HeaderText")] Label? headerTxt;
    [Look("SettingScreenData.PlayerIdText")] Label? playerIdTxt;
    [Look("SettingScreenData.VersionText")] Label? versionTxt;
    [Look("SettingScreenData.RoomCodeText")] Label? roomCodeTxt;
    [Look("SettingScreenData.TabGroupData")] TabGroup? tabGroup;
    [Look("SettingScreenData.GDContentBG")] List<Graphic> gameDetailContentImages = [];
    [Look("SettingScreenData.GDContentHeaderText")] List<Label> gameDetailsContentItemHeaderTxts = [];
    [Look("SettingScreenData.GDContentItemText")] List<Label> gameDetailsContentItemTxts = [];
    [Field] List<Graphic> silderBGs = [];
    [Field] List<Graphic> silderHandles = [];
    [Field] List<GradientEffect> silders = [];
    [Look("SettingScreenData.LangContentBG")] List<Graphic> LangContentImages = [];
    [Look("SettingScreenData.LangContentDropDownIcon")] List<Graphic> LangContentDropDownIcons = [];
    [Look("SettingScreenData.LangContentHeaderText")] List<Label> LangContentItemHeaderTxts = [];
    [Look("SettingScreenData.LangContentItemText")] List<Label> LangContentItemTxts = [];
    [Look("SettingScreenData.SupportContentBG")] List<Graphic> SupportContentImages = [];
    [Look("SettingScreenData.SupportButtonBG")] List<Graphic> SupportContentButtonImages = [];
    [Look("SettingScreenData.SupportContentHeaderText")] List<Label> SupportContentItemHeaderTxts = [];
    [Look("SettingScreenData.SupportButtonText")] List<Label> SupportContentButtonTxts = [];
    [Look("SettingScreenData.AccountContentBG")] List<Graphic> AccountContentImages = [];
    [Look("SettingScreenData.AccountButtonBG")] List<Graphic> AccountContentButtonImages = [];
    [Look("SettingScreenData.AccountContentHeaderText")] List<Label> AccountContentItemHeaderTxts = [];
    [Look("SettingScreenData.AccountButtonText")] List<Label> AccountContentButtonTxts = [];
    [Look("SettingScreenData.AccountContentTypeText")] List<Label> AccountContentItemTxts = [];
    [Look("SettingScreenData.PrivacyContentBG")] List<Graphic> PrivacyContentImages = [];
    [Field] List<Graphic> PrivacyContentButtonImages = [];
    [Field] List<Label> PrivacyContentButtonTxts = [];
    [Look("SettingScreenData.PrivacyContentTypeText")] List<Label> PrivacyContentItemTxts = [];

    /// <summary>Applies the skin. Sliders take only its colours, and the buttons of the privacy page only its sprites, styles and fonts.</summary>
    public override void ApplySkin()
    {
        base.ApplySkin();
        PrivacyContentButtonImages.ForEach(button => SetPicture(button, ImageAt("SettingScreenData.PrivacyButtonBG")));
        PrivacyContentButtonTxts.ForEach(text => SetLetters(text, TextAt("SettingScreenData.PrivacyButtonText")));
        if (SkinData?.Colors.GetValueOrDefault("SettingScreenData.SilderBGColor") is [var track, ..]) silderBGs.ForEach(slider => slider.Color = track);
        if (SkinData?.Colors.GetValueOrDefault("SettingScreenData.FillGridentColors") is not [var first, var second, ..]) return;
        silderHandles.ForEach(handle => handle.Color = second);
        silders.ForEach(fill => fill.Gradient = new() { Colors = [(0, first), (1, second)] });
    }
}
