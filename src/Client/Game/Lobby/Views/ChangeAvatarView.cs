/*
 * Plugs the customization store into the button behaviour of LobbyStoreView by overriding its
 * button, caption and target. OpenTarget passes the lobby's place name and the current match's
 * join type and mode along.
 */
using QZ.Game;
using Tarsel.Analytics;

namespace Client;

/// <summary>Button that opens the customization screen.</summary>
public sealed class ChangeAvatarView : LobbyStoreView
{
    [Field] CustomButtonView avatarShopBtn = null!;

    protected override CustomButtonView Button => avatarShopBtn;
    protected override string Caption => "CUSTOMIZE";
    protected override PopUp.Id Target => ScreenId.CustomizationScreenId;

    protected override void OpenTarget() =>
        QZPopUpManager.Instance?.ShowCustomizeStore(LobbyReport.kPlace,
            QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());
}
