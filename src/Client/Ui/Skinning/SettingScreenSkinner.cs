namespace Client;

/// <summary>Dresses the settings in the skin's looks.</summary>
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
    [Look("SettingScreenData.SilderBGColor")] List<Graphic> silderBGs = [];
    [Look("SettingScreenData.FillGridentColors")] List<Graphic> silderHandles = [];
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
    [Look("SettingScreenData.PrivacyButtonBG")] List<Graphic> PrivacyContentButtonImages = [];
    [Look("SettingScreenData.PrivacyButtonText")] List<Label> PrivacyContentButtonTxts = [];
    [Look("SettingScreenData.PrivacyContentTypeText")] List<Label> PrivacyContentItemTxts = [];
}
