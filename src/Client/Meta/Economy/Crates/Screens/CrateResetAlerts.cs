using Client;

namespace Quorrels.UI;

/// <summary>Tells how buying a reset of the crates went.</summary>
static class CrateResetAlerts
{
    /// <param name="onBackFromShop">Who lacked the gems may have bought some.</param>
    public static void Show(bool reset, Action? onDone = null, Action<bool>? onBackFromShop = null)
    {
        onDone ??= () => { };
        if (reset)
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("CRATE_RESET_SUCCESS"), onDone, onDone, QZ_UI_Screen_Strings.LETS_GO);
        else
            GemQuestion.TellShort(ScriptLocalization.Get("NOT_ENOUGH_GEMS"), () => OfferShopScreen.Open(ShopStreet.kResource, onBackFromShop),
                ScriptLocalization.Get("CHECK_STORE"), DefaultAlertInfo.JustClose, ScriptLocalization.Get("NO_THANKS"), onDone);
    }
}
