using Client;

namespace VelMora;

/// <summary>Settings for players who stream their matches: muted notifications and the locked lobby.</summary>
public sealed class StreamerModeManager
{
    const string muteFriendRequestsKey = "mt_frnd_req", muteGameRequestsKey = "mt_game_req", streamSettingViewCountKey = "str_set_cnt";

    static StreamerModeManager? _instance;

    public static StreamerModeManager Instance => _instance ??= new();

    public bool MuteFriendRequests
    {
        get => LocalStorage.Instance.GetBoolOrDefault(muteFriendRequestsKey);
        set => LocalStorage.Instance.SetBool(muteFriendRequestsKey, value);
    }
    public bool MuteGameInvites
    {
        get => LocalStorage.Instance.GetBoolOrDefault(muteGameRequestsKey);
        set => LocalStorage.Instance.SetBool(muteGameRequestsKey, value);
    }

    public bool CanShowNotificationFor(InAppNotificationType notifType) => notifType switch
    {
        InAppNotificationType.eMatchRequest => !MuteGameInvites,
        InAppNotificationType.eFriendRequestRecived => !MuteFriendRequests,
        _ => true,
    };

    /// <summary>
    /// True once the player has opened these settings twice as host of a private room. Each time this is set to true, one more opening is counted.
    /// </summary>
    public bool HasSeenStreamerModeSetting
    {
        get => Views > 1;
        set
        {
            if (value) LocalStorage.Instance.SetInt(streamSettingViewCountKey, Views + 1);
        }
    }

    /// <summary>Always true: every player gets these settings.</summary>
    public bool IsCurrentPlayerAStreamer => true;

    /// <summary>Whether the room is locked. Also true if there is no room.</summary>
    public bool LockLobby
    {
        get
        {
            var room = GameManager.GetInstance().GameData;
            if (room.Game is { } game) return game.GameSettings?.LockRoom ?? false;
            return room.State is null || (room.State.GeneralSettings()?.LockRoom ?? false);
        }
    }

    static int Views => LocalStorage.Instance.GetIntOrDefault(streamSettingViewCountKey);
}
