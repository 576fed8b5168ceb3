namespace Client;

/// <summary>Applies the skin to the popup about a player.</summary>
public sealed class PlayerInfoPopUpSkinner : UISkinner
{
    [Look("PlayerInfoPopUpScreenData.MainBg")] Graphic? m_mainBg;
    [Look("PlayerInfoPopUpScreenData.InfoBg")] Graphic? m_playerInfoBg;
    [Look("PlayerInfoPopUpScreenData.InfoBg")] Graphic? m_mutualFriendBg;
    [Look("PlayerInfoPopUpScreenData.DeleteConfirmBg")] Graphic? m_deleteConfirmBg;
    [Look("PlayerInfoPopUpScreenData.DeleteConfirmYesBg")] Graphic? m_deleteConfirmYesBg;
    [Look("PlayerInfoPopUpScreenData.DeleteConfirmNoBg")] Graphic? m_deleteConfirmNoBg;
    [Look("PlayerInfoPopUpScreenData.DeleteConfirmYesIcon")] Graphic? m_deleteConfirmYesIcon;
    [Look("PlayerInfoPopUpScreenData.DeleteConfirmNoIcon")] Graphic? m_deleteConfirmNoIcon;
    [Look("PlayerInfoPopUpScreenData.PlayerNameText")] Label? m_playerNameText;
    [Look("PlayerInfoPopUpScreenData.OnlineStateText")] Label? m_onlineStateText;
    [Look("PlayerInfoPopUpScreenData.MutualFriendHdrTxt")] Label? m_mutualFriendHdrTxt;
    [Look("PlayerInfoPopUpScreenData.NoMutualFriendInfoText")] Label? m_noMutualFriendInfoText;
    [Look("PlayerInfoPopUpScreenData.ConfirmDeleteText")] Label? m_confirmDeleteText;
}
