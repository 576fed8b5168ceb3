using Client;

namespace Quorrels.UI;

/// <summary>Tells the player that the crates are reset, or that a reset costs more gems than the player has.</summary>
static class CrateResetAlerts
{
    /// <param name="onBackFromShop">Called with false when the player comes back from the shop, whether or not they have bought gems.</param>
    public static void Show(bool wasReset, Action? onDone = null, Action<bool>? onBackFromShop = null)
    {
        onDone ??= () => { };
        if (wasReset)
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(
                ScriptLocalization.Get("CRATE_RESET_SUCCESS"), onCloseBtnClicked: onDone, onClickOfPosBtn: onDone, QZ_UI_Screen_Strings.LETS_GO);
        else
            GemQuestion.TellTooFewGems(
                ScriptLocalization.Get("NOT_ENOUGH_GEMS"),
                getMore: () => OfferShopScreen.Open(ShopStreet.kResource, onBackFromShop),
                yes: ScriptLocalization.Get("CHECK_STORE"),
                leave: DefaultAlertInfo.JustClose,
                no: ScriptLocalization.Get("NO_THANKS"),
                back: onDone);
    }
}
