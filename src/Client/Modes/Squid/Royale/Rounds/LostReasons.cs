using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The reasons for an elimination, and their texts.</summary>
static class LostReasons
{
    /// <summary>The reason for an elimination. None if the player has made a mistake, since each round shows that in its own way.</summary>
    public static LostReason Of(KillReason killed) => killed switch
    {
        KillReason.BYTIME => LostReason.Timeout,
        KillReason.BYWINNER => LostReason.Beaten,
        _ => LostReason.None,
    };

    public static string Words(this LostReason reason) => reason switch
    {
        LostReason.Timeout => QZ_UI_Screen_Strings.TIMEOUT,
        LostReason.Cracked => QZ_UI_Screen_Strings.COOKIE_CRACKED,
        LostReason.Seen => ScriptLocalization.Get("DOLL_SAW_YOU"),
        LostReason.Beaten => ScriptLocalization.Format("PLACES_TAKEN", SquidRound.PlaceLimit),
        _ => "",
    };
}
