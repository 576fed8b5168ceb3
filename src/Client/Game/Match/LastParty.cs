using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol.Rooms;
using QZ.UI;
using QZ_MiniTasks;
using VelMora;

namespace Client;

/// <summary>Remembers the friends with whom the player last shared a room, so that the player can return to them.</summary>
public sealed class LastParty : IDisposable
{
    const string kStorageKey = "last_party";
    const int kMaxNames = 2;
    const float kLoadingCheckInterval = 1.5f;

    static readonly PlayerOwned<LastParty?> sLast = new(Restore);

    readonly Meeting mMeeting;
    bool mIsApart, mIsHintShown;

    LastParty(Meeting meeting)
    {
        mMeeting = meeting;
        Game.RaiseEvent += OnGameEvent;
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
    }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True if the game remembers a private room to which the player can return. False after friends have kicked the player.</summary>
    public static bool Exists => sLast.Value is not null;

    /// <summary>Names of the friends to go back to, as text for a label. Empty while the player is with them, or if there are none.</summary>
    public static string Names
    {
        get
        {
            if (sLast.Value is not { mIsApart: true } last) return "";
            var people = last.mMeeting.People.Values;
            var names = people.Take(kMaxNames).Select(Label.Escape);
            if (people.Count > kMaxNames) names = names.Append($"+{people.Count - kMaxNames}");
            return string.Join(", ", names);
        }
    }

    /// <summary>
    /// After a separation: whether to ask the player to return to the friends. False if the player has left on purpose or declined, or if it is too late.
    /// </summary>
    public static bool ShouldAskToReturn
    {
        get
        {
            var meeting = sLast.Value?.mMeeting;
            if (meeting is null || !meeting.AsksToReturn || meeting.People.Count == 0) return false;
            return meeting.Until > Util.CurrentUTCTimestamp;
        }
    }

    /// <summary>True in a public room where the player is or was with the friends. Their own room waits for them after the match.</summary>
    public static bool IsInPublicRoom => Game.IsPublic() && IsInRoom && sLast.Value!.mMeeting.Outing == Game.GameData.GetRoomCode();

    /// <summary>True in the friends' own room, and in a public room where the player is or was with them.</summary>
    public static bool IsInRoom
    {
        get
        {
            var meeting = sLast.Value?.mMeeting;
            if (meeting is null || meeting.People.Count == 0) return false;
            string room = Game.GameData.GetRoomCode();
            return room.Length > 0 && (room == meeting.Code || room == meeting.Outing);
        }
    }

    /// <summary>True in a public room, unless the player is or was with friends there.</summary>
    public static bool IsWithoutFriends => Game.IsPublic() && !IsInRoom;

    /// <summary>Called when a lobby or match opens. Saves the room, so that the player can return to the friends even after a restart of the game.</summary>
    public static void Remember()
    {
        if (!Game.SFS.IsConnectedToGameRoom() || Game.GameData.GetRoomCode() is not { Length: > 0 } code) return;
        if (Game.IsPublic()) sLast.Value?.SaveOuting(code);
        else StartParty(code, Game.Mode, Game.Map, Game.GameEventId).Note(askToReturn: true);
    }

    /// <summary>Remembers the friends in a public room. Called when the player has joined them there, or one of them has joined the player.</summary>
    /// <param name="code">Code of the friends' own room, which may have another mode, map and event than the public one.</param>
    /// <param name="friends">Ids of the friends.</param>
    public static void Meet(string code, GameMode mode, GameMap map, string eventId, string[] friends)
    {
        // If the player is already in a room of the remembered party, the friends are added to that party.
        var last = IsInRoom ? sLast.Value! : StartParty(code, mode, map, eventId);
        last.AddPlayersHere(isFriend: friends.Contains);
        last.Note(askToReturn: true);
        last.SaveOuting(Game.GameData.GetRoomCode());
    }

    /// <summary>Called when a match opens. Tells spectators who are with friends that they will play in the next match, unless the room is locked.</summary>
    public static async Task TellLateSpectator()
    {
        // The loading screen would hide the message.
        do
        {
            await Clock.Delay(kLoadingCheckInterval);
        }
        while (UIManager.Instance.IsLoading);
        if (Game.GameData.GetCurrentGamePlayer() is not { IsSpectator: true }) return;
        if (IsWithoutFriends || StreamerModeManager.Instance.LockLobby) return;
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("PARTY_HAS_BEGUN"));
    }

    /// <summary>Called when the home screen has opened. Notes that the player is no longer in the friends' room.</summary>
    public static void NoteLeftRoom()
    {
        if (sLast.Value is { } last) last.mIsApart = true;
    }

    /// <summary>Notes that the player doesn't want to go back, and isn't to be asked again.</summary>
    public static void DeclineReturn() => sLast.Value?.Note(askToReturn: false);

    /// <summary>Asks a player who was disconnected from friends whether to go back to them.</summary>
    public static void AskToReturn() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Format("PARTY_GOES_ON", Names),
        onClickOfPosBtn: AnswerYes, posBtnText: ScriptLocalization.Get("BACK_TO_PARTY"),
        onClickOfNegBtn: DeclineReturn, negBtnText: QZ_UI_Screen_Strings.CANCEL, canCloseViaBackButton: false);

    /// <summary>Shows once how to return to the friends. Call it when no toast is visible, since the hint would replace the toast.</summary>
    public static void ShowReturnHint()
    {
        if (sLast.Value is not { mIsApart: true, mIsHintShown: false } last) return;
        last.mIsHintShown = true;
        if (Names is { Length: > 0 } names) ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("PARTY_WAY_BACK", names));
    }

    /// <summary>Joins the friends' room. The server opens it again if it has closed.</summary>
    public static void RejoinFriends()
    {
        if (sLast.Value is not { } last) return;
        var meeting = last.mMeeting;
        OnceEntered(last.OnBack);
        Game.SFS.RejoinFriends(meeting.Code, meeting.Mode, meeting.Map, meeting.EventId);
    }

    /// <summary>Opens a new room, and invites the friends of a recent party to it.</summary>
    public static void OpenNewRoom()
    {
        var last = sLast.Value;
        bool isRecent = last?.mMeeting.Until > Util.CurrentUTCTimestamp;
        if (isRecent) OnceEntered(last!.InviteFriends);
        Game.SFS.HostGame(TeamMatch.Mode, TeamMatch.Map, TeamMatch.EventId);
    }

    /// <summary>Called when the local player wants to kick a player, who then no longer counts as a friend and gets no more invitations.</summary>
    public static void RemoveFriend(string playerId)
    {
        if (sLast.Value is not { } last) return;
        bool wasFriend = last.mMeeting.People.Remove(playerId);
        if (wasFriend) last.Store();
    }

    public void Dispose()
    {
        Game.RaiseEvent -= OnGameEvent;
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
    }

    /// <summary>Replaces the remembered party with one in the given room, but doesn't save it yet. Keeps the friends if the room is the same.</summary>
    static LastParty StartParty(string code, GameMode mode, GameMap map, string eventId)
    {
        var before = sLast.Value?.mMeeting;
        Dictionary<string, string> friends = before?.Code == code ? before.People : [];
        double until = Util.CurrentUTCTimestamp + MatchRules.Of<LobbyRules>().KeepSeat.Party;
        var party = new LastParty(new Meeting(code, mode, map, eventId, friends, until));
        // Also disposes of the former party.
        sLast.Value = party;
        return party;
    }

    static LastParty? Restore() =>
        ConfigFile.Parse<Meeting>(LocalStorage.Instance.GetString(kStorageKey)) is { } meeting ? new(meeting) : null;

    /// <summary>
    /// Calls back when the player has entered the room that is requested next. After a refusal the callback never runs, since the player may later enter
    /// another room, maybe a public one.
    /// </summary>
    static void OnceEntered(Action callback) => _ = new RoomResponse(entered: callback, refused: () => { });

    static void AnswerYes()
    {
        if (!RoomEntry.CheckConnectionOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        RejoinFriends();
    }

    /// <summary>Called when the player is back in the friends' room. Invites the friends if none of them is there.</summary>
    void OnBack()
    {
        mIsApart = false;
        Note(askToReturn: true);
        var players = Game.GameData.GetAllGamePlayersInclGameEnd() ?? [];
        bool isFriendHere = players.Exists(player => mMeeting.People.ContainsKey(player.Id));
        if (!isFriendHere) InviteFriends();
    }

    void InviteFriends()
    {
        var link = Game.GetMatchRequestDeeplinkData();
        link.SenderId = VLSDKManager.PlayerId;
        foreach (string friend in mMeeting.People.Keys) RoomInvitation.Send(new VLUser { playerId = friend }, link, _ => { });
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) OnPlayerJoined();
    }

    /// <summary>
    /// Called when a player joins a classic or an actor-component room. Saves the party at once, since the game or the server may stop at any time.
    /// </summary>
    void OnPlayerJoined()
    {
        if (Game.GameData.GetRoomCode() == mMeeting.Code) SaveWithFriendsHere();
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is PlayerJoinedEvent) OnPlayerJoined();
        if (gameEvent is not DisconnectedEvent lost) return;
        if (lost.Reason == DisconnectionReason.EVICT_KICKED)
        {
            // A kick by strangers doesn't separate the player from friends.
            if (!Game.IsPublic()) Forget();
            return;
        }
        bool leftOnPurpose = lost is { Reason: DisconnectionReason.USER_REQUESTED_LEAVE, ErrorCode: ErrorCode.NONE };
        if (leftOnPurpose) Note(askToReturn: false);
    }

    /// <summary>Saves the code of a public room where the player is with the friends.</summary>
    void SaveOuting(string code)
    {
        if (mIsApart || code == mMeeting.Code) return;
        mMeeting.Outing = code;
        Store();
    }

    void Forget()
    {
        LocalStorage.Instance.DeleteKey(kStorageKey);
        sLast.Value = null;
    }

    /// <summary>Notes whether to ask the player to return, should the connection break or the game be closed. Also saves the party.</summary>
    void Note(bool askToReturn)
    {
        mMeeting.AsksToReturn = askToReturn;
        SaveWithFriendsHere();
    }

    /// <summary>Saves the party, with all players who are in the friends' own room now.</summary>
    void SaveWithFriendsHere()
    {
        // If the friends' own room was made public, there may be strangers in it.
        if (Game.GameData.GetRoomCode() == mMeeting.Code && !Game.IsPublic()) AddPlayersHere(isFriend: id => !BotIds.IsBot(id));
        Store();
    }

    void AddPlayersHere(Predicate<string> isFriend)
    {
        foreach (var player in Game.GameData.GetAllGamePlayersInclGameEnd() ?? [])
            if (!player.IsMe && isFriend(player.Id)) mMeeting.People[player.Id] = player.Name();
    }

    void Store() => LocalStorage.Instance.SetString(kStorageKey, JsonSerializer.Serialize(mMeeting));

    /// <param name="People">Names of the friends by player id.</param>
    /// <param name="Until">Unix time in seconds until which the player is asked whether to go back.</param>
    sealed record Meeting(string Code, GameMode Mode, GameMap Map, string EventId, Dictionary<string, string> People, double Until)
    {
        /// <summary>Whether to ask the player to return after a separation. False once the player has left on purpose or declined to go back.</summary>
        [JsonPropertyName("IsTornAway")]
        public bool AsksToReturn { get; set; }

        /// <summary>Code of the last public room where the player was with the friends.</summary>
        public string Outing { get; set; } = "";
    }
}
