namespace Tarsel.Analytics;

/// <summary>Why the player left a match before its end.</summary>
public enum QZPlayerMatchLeaveReason
{
    eNone, eLeaveGame, eNoInternet, eHighPingRate, eBackgroundApp, eKicked, eConnectionFailed, eEvictInactiveForLong, eConnectionTimedOut, eQuit,
}
