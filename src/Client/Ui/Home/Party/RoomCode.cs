using System.Globalization;
using Protocol.Rooms;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Joins a friend's room by its code. All screens with a field for the code use it.</summary>
static class RoomCode
{
    public static int kRoomCodeLength => MatchRules.Of<LobbyRules>().Code.Length;

    /// <summary>Key in a screen's data for the deeplink that has opened the screen.</summary>
    public const string kLink = "deeplink";

    const float kErrorDelay = 1.5f, kErrorFade = 2;

    /// <summary>Joins the room with the typed code, or reports why that isn't possible.</summary>
    public static void Join(string typed, Action<string> showError)
    {
        var code = typed.ToUpperInvariant();
        if (Device.Network == Network.None)
        {
            showError(NO_INTERNET);
            return;
        }
        if (code.Length != kRoomCodeLength)
        {
            showError(string.Format(CultureInfo.InvariantCulture, VALID_ROOM_CODE, kRoomCodeLength));
            return;
        }
        // The server doesn't respond to a request for the current room.
        if (MenuNavigation.IsIn(code))
        {
            showError(ScriptLocalization.Get("IN_THIS_ROOM"));
            return;
        }
        SetJoinedViaCodeFlag(true);
        RoomEntry.WithSession(() => GameManager.GetInstance().SFS.JoinGameFromCodeEntryScreen(code, JoinAs.PLAYER_THEN_SPECTATOR), showError);
    }

    public static void SetJoinedViaCodeFlag(bool value) => QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = value;

    /// <summary>The room code of the deeplink that opened a screen, or null.</summary>
    public static string? OfLink(PopUp.Data data) =>
        data.TryGet(kLink, out Tarsel.Core.VLDeeplinkData? link) && link?.Room is { Length: > 0 } room ? room : null;

    /// <summary>Shows an error that fades by itself. If the field contains a code, it gets the focus, so that the player can correct the code.</summary>
    public static void ShowError(Label label, string message, InputField field)
    {
        if (field.Text.Length > 0) field.Focus();
        Tween.StopAll(label.Node);
        label.Text = message;
        label.Alpha = 1;
        label.FadeTo(0, kErrorFade).After(kErrorDelay);
    }

    /// <summary>
    /// Called when the connection ends before the player has entered a room, for example because the room refuses the player. Closes the loading screen, and
    /// returns a message that says why.
    /// </summary>
    public static string EndWaitAndExplain(DisconnectedEvent lost)
    {
        // The player hasn't entered a room, so nothing else closes the loading screen.
        UIManager.Instance.PopLoadingScreen();
        SetJoinedViaCodeFlag(false);
        return lost.ErrorCode != 0 ? CoreEvent.ErrorCodeLocalizedMsg(lost.ErrorCode) : CoreEvent.DisconnectionReasonLocalizedMsg(lost.Reason);
    }
}
