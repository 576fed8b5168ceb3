using System.Globalization;
using Protocol.Rooms;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Joins a friend's room by its code; every screen with a code field does it this way.</summary>
static class RoomCode
{
    public static int kRoomCodeLength => MatchRules.Of<LobbyRules>().Code.Length;

    /// <summary>What a screen with a code field is given when a link has opened it.</summary>
    public const string kLink = "deeplink";

    const float kErrorDelay = 1.5f, kErrorFade = 2;

    /// <summary>Says what is wrong with a code, or asks for the room.</summary>
    public static void Join(string typed, Action<string> complain, Action? onSent = null)
    {
        var code = typed.ToUpperInvariant();
        if (Device.Network == Network.None)
        {
            complain(NO_INTERNET);
            return;
        }
        if (code.Length != kRoomCodeLength)
        {
            complain(string.Format(CultureInfo.InvariantCulture, VALID_ROOM_CODE, kRoomCodeLength));
            return;
        }
        // the server would answer nothing to that
        if (MenuRoad.IsIn(code))
        {
            complain(ScriptLocalization.Get("IN_THIS_ROOM"));
            return;
        }
        SetJoinedViaCodeFlag(true);
        RoomEntry.WithSession(() =>
        {
            GameManager.GetInstance().SFS.JoinGameFromCodeEntryScreen(code, JoinAs.PLAYER_THEN_SPECTATOR);
            onSent?.Invoke();
        }, complain);
    }

    public static void SetJoinedViaCodeFlag(bool value) => QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = value;

    /// <summary>The code that the link brought by which a screen was opened.</summary>
    public static string? OfLink(PopUp.Data data) =>
        data.TryGet(kLink, out Tarsel.Core.VLDeeplinkData? link) && link?.Room is { Length: > 0 } room ? room : null;

    /// <summary>Shows an error that fades by itself; a new one starts the fade anew. A code that was typed can be mended at once.</summary>
    public static void ShowError(Label label, string message, InputField field)
    {
        if (field.Text.Length > 0) field.Focus();
        Tween.StopAll(label.Node);
        label.Text = message;
        label.Alpha = 1;
        label.FadeTo(0, kErrorFade).After(kErrorDelay);
    }

    /// <summary>What a lost connection means to somebody who waits for a room.</summary>
    public static string Explain(DisconnectedEvent lost)
    {
        // the room did not answer, so nothing else will take the loading picture away
        UIManager.Instance.PopLoadingScreen();
        SetJoinedViaCodeFlag(false);
        return lost.ErrorCode != 0 ? CoreEvent.ErrorCodeLocalizedMsg(lost.ErrorCode) : CoreEvent.DisconnectionReasonLocalizedMsg(lost.Reason);
    }
}
