namespace Client;

/// <summary>Applies the skin to the lobby of a classic room.</summary>
public sealed class LobbyScreenSkinner : UISkinner
{
    [Look("LobbyScreenData.GamePlaySettingInfoBG")] Graphic? gamePlayerSettingInfoBG;
    [Look("LobbyScreenData.StartMatchBG")] Graphic? startMatchBG;
    [Look("LobbyScreenData.HostPlayerCountBG")] Graphic? hostPlayerCountBg;
    [Look("LobbyScreenData.PlayerPanelCountBG")] Graphic? playerPanelCountBg;
    [Look("LobbyScreenData.SpectateIcon")] Graphic? spectateIcon;
    [Look("LobbyScreenData.GameCodeBG")] Graphic? gameCodeBg;
    [Look("LobbyScreenData.LobbyLeftText")] Label? playerLeftTxt;
    [Look("LobbyScreenData.LobbyAlertText")] Label? mapModeSelectionAlert;
    [Look("LobbyScreenData.LobbyNormalText")] Label? gamePlayerSettingInfoTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? spectateTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? spectatorCountTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? minimumPlayerInfoTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? startmatchTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? playerPanelCountTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? hostPlayerCountTxt;
    [Look("LobbyScreenData.LobbyNormalText")] Label? gamePrivacyText;
    [Look("LobbyScreenData.LobbyNormalText")] Label? gameCodeTxt;
}
