using Api;
using Client;

namespace VelMora.Core;

/// <summary>A game event as sent by the backend, with the player's registration status.</summary>
public sealed class GameEventEntryDetail(EventEntry? entry, PlayerEventEntryStatus entryStatus)
{
    /// <summary>Seconds (30 days) within which an event counts as about to start, or as ended recently.</summary>
    public const long kMaxEventStartDifference = 2_592_000;

    GameEventCustomData? customData;
    Description? eventDescription;

    public EventEntry? eventEntry { get; set; } = entry;
    public PlayerEventEntryStatus eventEntryStatus { get; set; } = entryStatus;
    public Description Description => eventDescription ??= new(eventEntry?.Description?.Text ?? []);
    public GameEventCustomData? eventCustomData => customData ??= ConfigFile.Parse<GameEventCustomData>(eventEntry?.DataAsJson);

    /// <summary>Name of the event's map, or a description of its mode if the map has the same name as the event.</summary>
    public string Place
    {
        get
        {
            string place = ScriptLocalization.Get(eventCustomData?.MapName);
            return place == ScriptLocalization.Get(eventEntry?.Title) ? ScriptLocalization.Get(eventCustomData?.ModeInfo) : place;
        }
    }

    public bool HasEventStarted => eventEntry != null && eventEntry.StartTime <= Now;
    public bool HasEventEnded => eventEntry == null || (!IsIndefiniteEvent && eventEntry.EndTime <= Now);
    public bool IsEventRunning => HasEventStarted && !HasEventEnded;
    public bool IsEventYetToStart => eventEntry != null && IsInWindow(eventEntry.StartTime - Now);
    public bool HasEventEndedRecently => eventEntry != null && IsInWindow(Now - eventEntry.EndTime);

    /// <summary>True if the event never ends, for which its end time is negative, and if there is no event.</summary>
    public bool IsIndefiniteEvent => eventEntry == null || eventEntry.EndTime < 0;

    /// <summary>True while the event is running. For testers and approved players already before it starts.</summary>
    public bool IsEventActive => IsEventRunning || (IsEventYetToStart && CanEnterEarly);

    /// <summary>True if the event has no entry fee.</summary>
    public bool IsFree => eventCustomData?.eventFee == null;

    /// <summary>True if the event requires registration and the player hasn't registered.</summary>
    public bool MustRegister => eventEntryStatus == PlayerEventEntryStatus.PlayerEventNoStatus
        && eventEntry?.Eligibility?.EventEligibilityType == EventEligibilityType.Preregistration;

    bool CanEnterEarly => eventEntryStatus == PlayerEventEntryStatus.PlayerEventApproved || VLSDKManager.CurrentPlayer is { IsTestUser: true };

    static long Now => VLSDKManager.ServerTimestamp;

    static bool IsInWindow(long seconds) => seconds is > 0 and < kMaxEventStartDifference;
}
