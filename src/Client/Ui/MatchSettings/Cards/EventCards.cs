using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Helpers for choosing an event in a lobby: its cards, the check of the entry fee, and a question to confirm.</summary>
public static class EventCards
{
    /// <summary>
    /// Cards for the running events, without those for which the host must still sign up and those for a single player. Null if no events could be
    /// loaded.
    /// </summary>
    public static async Task<List<CardViewArgs>?> GetCardViewArgsForEvents()
    {
        if (GameEventManager.GetInstance() is not { } manager) return null;
        if (await manager.FetchGameEventsAndDetails(fetchCached: true) is not { Count: > 0 } events) return null;
        return
        [
            .. from detail in events
               where detail is { IsEventRunning: true, MustRegister: false, eventEntry: not null, eventCustomData: { } custom }
                   && !MatchTraits.Of((GameMode)custom.Mode).IsSinglePlayer
               select new CardViewArgs
               {
                   id = detail.eventEntry!.Id,
                   tip = detail.eventCustomData!.ModeInfo ?? "",
                   btnText = ScriptLocalization.Get(detail.eventEntry.Title).ToUpperInvariant(),
                   iconUrl = detail.eventCustomData!.smallTileBGImg,
                   isEnabled = true,
                   data = detail,
               },
        ];
    }

    /// <summary>Whether the player can pay the entry fee. With <paramref name="offersMore"/>, a player who can't is offered the missing currency.</summary>
    public static bool CanPay(GameEventEntryDetail detail, bool offersMore)
    {
        if (detail.eventCustomData?.eventFee is not { } fee) return true;
        bool hasEnough = false;
        // The callback runs before the method returns.
        GoldRequestHandler.Instance.CheckFundsForPurchase(fee, isEnough => hasEnough = isEnough, offersMore);
        return hasEnough;
    }

    /// <summary>Asks a question with the buttons YES, which is highlighted, and NO. Closing the alert counts as NO.</summary>
    public static void Ask(string question, Action onYes, Action? onNo = null)
    {
        // Without an action, the alert would hide the button.
        var noAction = onNo ?? DefaultAlertInfo.JustClose;
        // As in most questions of the game, NO is on the positive button and YES on the negative one. The alert highlights YES nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(question, onCloseBtnClicked: onNo,
            onClickOfPosBtn: noAction, posBtnText: NO, onClickOfNegBtn: onYes, negBtnText: YES);
    }
}
