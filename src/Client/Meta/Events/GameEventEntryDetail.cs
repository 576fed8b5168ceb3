using Api;
using Client;

namespace VelMora.Core;

/// <summary>A game event as the client keeps it: what the backend sent, and the player's place in it.</summary>
public sealed class GameEventEntryDetail(EventEntry? entry, PlayerEventEntryStatus entryStatus)
{
    /// <summary>30 days: what begins later or ended earlier is not talked about.</summary>
    public const long kMaxEventStartDifference = 2_592_000;

    GameEventCustomData? customData;
    Description? eventDescription;

    public EventEntry? eventEntry { get; set; } = entry;
    public PlayerEventEntryStatus eventEntryStatus { get; set; } = entryStatus;
    public Description Description => eventDescription ??= new(eventEntry?.Description?.Text ?? []);
    public GameEventCustomData? eventCustomData => customData ??= ConfigFile.Parse<GameEventCustomData>(eventEntry?.DataAsJson);

    /// <summary>Where it is played; what is played there, if the place has the event's own name.</summary>
    public string Place
    {
        get
        {
            string place = ScriptLocalization.Get(eventCustomData?.MapName);
            return place == ScriptLocalization.Get(eventEntry?.Title) ? ScriptLocalization.Get(eventCustomData?.ModeInfo) : place;
        }
    }

    public bool HasEventStarted => eventEntry != null && eventEntry.StartTime - Now < 1;
    public bool HasEventEnded => eventEntry == null || (eventEntry.EndTime >= 0 && eventEntry.EndTime - Now < 1);
    public bool IsEventRunning => HasEventStarted && !HasEventEnded;
    public bool IsEventYetToStart => eventEntry != null && IsInWindow(eventEntry.StartTime - Now);
    public bool HasEventEndedRecently => eventEntry != null && IsInWindow(Now - eventEntry.EndTime);
    public bool IsIndefiniteEvent => eventEntry == null || eventEntry.EndTime < 0;

    /// <summary>Whether this player can enter: testers, and who has earned it, also what is about to begin.</summary>
    public bool IsEventActive => IsEventRunning
        || (IsEventYetToStart && (eventEntryStatus == PlayerEventEntryStatus.PlayerEventApproved || VLSDKManager.CurrentPlayer is { IsTestUser: true }));

    /// <summary>Only such events are ever chosen for a player; those with a fee he chooses himself.</summary>
    public bool IsFree => eventCustomData?.eventFee == null;

    /// <summary>It takes only who is on its list, and the player has not signed up.</summary>
    public bool MustSignUp => eventEntryStatus == PlayerEventEntryStatus.PlayerEventNoStatus
        && eventEntry?.Eligibility?.EventEligibilityType == EventEligibilityType.Preregistration;

    static long Now => VLSDKManager.ServerTimestamp;

    static bool IsInWindow(long seconds) => seconds is > 0 and < kMaxEventStartDifference;
}
