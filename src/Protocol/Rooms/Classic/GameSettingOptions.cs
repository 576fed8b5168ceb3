/*
 * Translates between the numbers that an options screen works with and the typed properties of
 * GameSettings. Read and Write are mirror images with one case for each option, so a new option
 * needs a case in both, with the same conversion. Neither checks ranges; limits are up to the
 * caller.
 */
using static Protocol.Rooms.GameSettingOption;

namespace Protocol.Rooms;

/// <summary>
/// Reads and writes the settings of a classic room by option. Options count time in seconds and choices from 0; the settings use milliseconds and
/// choices from 1.
/// </summary>
public static class GameSettingOptions
{
    const int kMsPerSecond = 1000;

    /// <summary>
    /// Switches read as 1 or 0. Times are divided as integers, so fractions of a second are cut
    /// off: 15500 ms reads as 15. Named choices are shifted down by one, so a choice that was never
    /// set, 0, reads as -1. A value outside the enum reads as 0.
    /// </summary>
    public static float Read(this GameSettings rules, GameSettingOption option) => option switch
    {
        eRecommendedSetting => ToFloat(rules.IsDefault),
        eEjectReveal => ToFloat(rules.EjectReveal),
        eAnonymousVoting => ToFloat(rules.AnonymousVotes),
        eTaskBarUpdates => (int)rules.TaskBarUpdate - 1,
        eEmergencyMeetingCount => rules.EmergencyCalls,
        eEmergencyMeetingCoolDown => rules.EmergencyCoolDown / kMsPerSecond,
        ePlayerSpeed => rules.PlayerSpeed,
        eDiscussionTime => rules.DiscussionTimeout / kMsPerSecond,
        eVotingTime => rules.VotingTimeout / kMsPerSecond,
        ePumbleVision => rules.PumbleVision,
        eDevilVison => rules.DevilVision,
        eKillCoolDownTime => rules.KillCoolDown / kMsPerSecond,
        eShortTask => rules.ShortTasks,
        eLongTask => rules.LongTasks,
        eVoiceChat => (int)rules.VoiceChat - 1,
        eNoOfHideSpots => rules.NoOfHideSpots,
        eHideCoolDown => rules.HideCoolDown / kMsPerSecond,
        eHideEjectCoolDown => rules.HideEjectCoolDown / kMsPerSecond,
        eMaze => ToFloat(rules.MazeEnabled),
        ePlayerCountForMaze => rules.MinPlayersForMaze,
        eMazeCoolDown => rules.MazeCoolDown / kMsPerSecond,
        eHideRoomCode => ToFloat(rules.HideRoomCode),
        eLockLobby => ToFloat(rules.LockRoom),
        _ => 0,
    };

    /// <summary>Changes a setting. A switch is set to <paramref name="isOn"/>, any other setting to <paramref name="value"/>.</summary>
    public static void Write(this GameSettings rules, GameSettingOption option, float value, bool isOn)
    {
        // Cuts off decimals, so 12.9 becomes 12. Only speed and vision keep the fraction, as they
        // use the value itself.
        int whole = (int)value;
        // Calculated for each option but used only for times: 30 becomes 30000. The product is an
        // int, so times must stay below about 2.1 million seconds.
        int milliseconds = whole * kMsPerSecond;
        switch (option)
        {
            // Sets only the mark. It doesn't restore recommended values, and changing another
            // option doesn't remove the mark; the caller has to do both.
            case eRecommendedSetting: rules.IsDefault = isOn; break;
            case eEjectReveal: rules.EjectReveal = isOn; break;
            case eAnonymousVoting: rules.AnonymousVotes = isOn; break;
            // Undoes the shift in Read: the first choice, 0, is stored as 1.
            case eTaskBarUpdates: rules.TaskBarUpdate = (TaskbarUpdate)(whole + 1); break;
            case eEmergencyMeetingCount: rules.EmergencyCalls = whole; break;
            case eEmergencyMeetingCoolDown: rules.EmergencyCoolDown = milliseconds; break;
            case ePlayerSpeed: rules.PlayerSpeed = value; break;
            case eDiscussionTime: rules.DiscussionTimeout = milliseconds; break;
            case eVotingTime: rules.VotingTimeout = milliseconds; break;
            case ePumbleVision: rules.PumbleVision = value; break;
            case eDevilVison: rules.DevilVision = value; break;
            case eKillCoolDownTime: rules.KillCoolDown = milliseconds; break;
            case eShortTask: rules.ShortTasks = whole; break;
            case eLongTask: rules.LongTasks = whole; break;
            case eVoiceChat: rules.VoiceChat = (VoiceChat)(whole + 1); break;
            case eNoOfHideSpots: rules.NoOfHideSpots = whole; break;
            case eHideCoolDown: rules.HideCoolDown = milliseconds; break;
            case eHideEjectCoolDown: rules.HideEjectCoolDown = milliseconds; break;
            case eMaze: rules.MazeEnabled = isOn; break;
            case ePlayerCountForMaze: rules.MinPlayersForMaze = whole; break;
            case eMazeCoolDown: rules.MazeCoolDown = milliseconds; break;
            case eHideRoomCode: rules.HideRoomCode = isOn; break;
            case eLockLobby: rules.LockRoom = isOn; break;
        }
    }

    static float ToFloat(bool isOn) => isOn ? 1 : 0;
}
