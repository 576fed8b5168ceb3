using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Requests that lead into a room, and updates of the player's profile. For a room, the client first chooses a server and signs in there.</summary>
public static class MatchRequests
{
    /// <summary>Requests a room of the player's own.</summary>
    /// <param name="eventId">The event that the room is for; null for none. The server isn't chosen for it, but for the event of the current room.</param>
    public static void HostGame(this SFSManager sfs, GameMode gameMode, GameMap map, string? eventId) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchServer((int)gameMode, GameManager.GetInstance().GameEventId), send: () =>
            sfs.SendToZone(ZoneSendCommands.HOST_GAME, RequestFor(gameMode, map).WithUtfstring(RequestKeys.EVENT_ID, eventId).Build()));

    public static void QuickPlay(this SFSManager sfs, GameMode gameMode, GameMap map) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchServer((int)gameMode, GameManager.GetInstance().GameEventId), send: () =>
            sfs.SendToZone(ZoneSendCommands.QUICK_GAME, RequestFor(gameMode, map).Build()));

    /// <summary>Requests a public match of an event. The mode only serves to choose the server. The match is played in the mode of the event.</summary>
    public static void QuickPlayEvent(this SFSManager sfs, string eventId, int mode) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchServer(mode, eventId), send: () =>
            sfs.SendToZone(ZoneSendCommands.QUICK_GAME, new KeyValues(capacity: 1).PutUtf(RequestKeys.EVENT_ID, eventId)));

    public static void JoinGame(this SFSManager sfs, JoinRequest joinRequest) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchWithRoomCode(joinRequest.code), send: () =>
            sfs.SendToZone(ZoneSendCommands.JOIN_GAME, joinRequest.ToSFS()));

    public static void RejoinGame(this SFSManager sfs, JoinRequest joinRequest) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchWithRoomCode(joinRequest.code), send: () =>
            sfs.SendToZone(ZoneSendCommands.REJOIN_GAME, joinRequest.ToSFS()));

    /// <summary>Rejoins the friends' room. If it has closed, the first player who rejoins opens it again.</summary>
    public static void RejoinFriends(this SFSManager sfs, string code, GameMode mode, GameMap map, string eventId) =>
        sfs.Request(chooseServer: () => sfs.CheckAndSwitchWithRoomCode(code), send: () =>
        {
            var join = new JoinRequest(code, JoinType.CODE, JoinAs.PLAYER_THEN_SPECTATOR);
            sfs.SendToZone(ZoneSendCommands.JOIN_GAME, SFSBuilder.Builder(join.ToSFS())
                .WithEnum(RequestKeys.MODE, mode)
                .WithEnum(RequestKeys.MAP, map)
                .WithUtfstring(RequestKeys.EVENT_ID, eventId)
                .Build());
        });

    public static void JoinGameFromCodeEntryScreen(this SFSManager sfs, string gamecode, JoinAs joinAs) =>
        sfs.JoinGame(new JoinRequest(gamecode, JoinType.CODE, joinAs));

    public static void JoinGameFromFriendsListScreen(this SFSManager sfs, string gamecode, string friendId) =>
        sfs.JoinGame(new JoinRequest(gamecode, JoinType.FROM_FRIEND_LIST, JoinAs.PLAYER_THEN_SPECTATOR, friendId));

    public static void JoinGameFromGameInvite(this SFSManager sfs, string gamecode, string fromPlayerId, JoinAs joinAs) =>
        sfs.JoinGame(new JoinRequest(gamecode, JoinType.GAME_INVITE, joinAs, fromPlayerId));

    public static void RejoinGameFromHome(this SFSManager sfs, string gamecode) =>
        sfs.RejoinGame(new JoinRequest(gamecode, JoinType.CODE, JoinAs.PLAYER_ONLY));

    /// <summary>Chooses the server for the next match. If another server was used before, closes the connection to it.</summary>
    /// <param name="eventId">Id of the match's event; null for the event of the current room.</param>
    public static async Task CheckAndSwitchServer(this SFSManager sfs, int gameMode, string? eventId)
    {
        if (string.IsNullOrEmpty(eventId)) eventId = GameManager.GetInstance().GameEventId;
        if (await Regions.ShouldSwitchServer(gameMode, eventId)) sfs.SwitchServerRegion();
    }

    public static async Task CheckAndSwitchWithRoomCode(this SFSManager sfs, string gameCode)
    {
        if (await Regions.ShouldSwitchServerWithRoomCode(gameCode)) sfs.SwitchServerRegion();
    }

    public static void UpdateAvatar(this SFSManager sfs, Avatar avatar) =>
        sfs.SendToZone(ZoneSendCommands.UPDATE_PROFILE, new KeyValues(capacity: 2)
            .PutObject(Profile.AVATAR, avatar.ToSFS()).PutUtf(SFSManager.kPlayerRecord, PlayerRecord));

    public static void UpdateHero(this SFSManager sfs, IPlayerHero hero) =>
        sfs.SendToZone(ZoneSendCommands.UPDATE_PROFILE,
            new KeyValues(capacity: 2).PutUtf(SFSManager.kPlayerRecord, PlayerRecord).PutObject(Types.HERO, hero.ToSFS()));

    public static void UpdatePlayerGame(this SFSManager sfs) =>
        sfs.SendToZone(ZoneSendCommands.UPDATE_PLAYERGAME,
            GameManager.GetInstance().GetMyProfile().ToSFS().PutUtf(SFSManager.kPlayerRecord, PlayerRecord));

    public static void UpdateProfile(this SFSManager sfs, Profile profile) =>
        sfs.SendToZone(ZoneSendCommands.UPDATE_PROFILE, profile.ToSFS());

    static QZRegionServerManager Regions => QZRegionServerManager.Instance!;
    static string PlayerRecord => GameManager.GetInstance().GetPlayerGameCustomData();

    // WithEnum leaves out a map that isn't chosen, but the mode is always sent.
    static SFSBuilder RequestFor(GameMode mode, GameMap map) =>
        SFSBuilder.Builder(new KeyValues(capacity: 3).PutByte(RequestKeys.MODE, (byte)mode)).WithEnum(RequestKeys.MAP, map);

    static void Request(this SFSManager sfs, Func<Task> chooseServer, Action send) => sfs.RequestAsync(chooseServer, send).Forget();

    internal static async Task RequestAsync(this SFSManager sfs, Func<Task> chooseServer, Action send)
    {
        // An earlier request for the room of an event may have failed. The player no longer wants that event.
        GameManager.GetInstance().SquadEventId = "";
        int leaveCount = sfs.LeaveCount;
        await chooseServer();
        // The player may have given up in the meantime.
        if (sfs.LeaveCount != leaveCount) return;
        // Connect runs the action once the player is signed in.
        sfs.Action = send;
        sfs.Connect();
    }
}
