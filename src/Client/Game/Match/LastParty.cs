using System.Text.Json;
using Protocol.Rooms;
using QZ.UI;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// The friends with whom the player was last in a room of their own, and the way back to them. Whatever has parted him from them,
/// results, home and menus ask here whether there is one.
/// </summary>
public sealed class LastParty : IDisposable
{
    const string kStored = "last_party";
    const int kNamed = 2;
    const float kLooksEvery = 1.5f;

    static readonly PlayerOwned<LastParty?> sLast = new(Restore);

    readonly Meeting mMeeting;
    bool mIsApart, mIsTold;

    LastParty(Meeting meeting)
    {
        mMeeting = meeting;
        Game.RaiseEvent += OnGameEvent;
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
    }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Whoever was put out has none any more.</summary>
    public static bool IsThere => sLast.Value is not null;

    /// <summary>Whom he finds there, by name; nothing if he was alone with bots.</summary>
    public static string Names
    {
        get
        {
            if (sLast.Value is not { mIsApart: true, mMeeting.People.Values: var people }) return "";
            var names = people.Take(kNamed).Select(Label.Escape);
            return string.Join(", ", people.Count > kNamed ? names.Append($"+{people.Count - kNamed}") : names);
        }
    }

    /// <summary>He has not left them by himself: his line broke, or his game ended.</summary>
    public static bool IsTornAway => sLast.Value is { mMeeting: { IsTornAway: true, People.Count: > 0 } meeting } && meeting.Until > Util.CurrentUTCTimestamp;

    /// <summary>They play among strangers: after the match their own room waits for them.</summary>
    public static bool IsOut => Game.IsPublic() && IsHere && sLast.Value!.mMeeting.Outing == Game.GameData.GetRoomCode();

    /// <summary>He has come into this room with them.</summary>
    public static bool IsHere => sLast.Value?.mMeeting is { People.Count: > 0 } meeting
        && Game.GameData.GetRoomCode() is { Length: > 0 } room && (room == meeting.Code || room == meeting.Outing);

    /// <summary>He is in a public room, and none of his friends has come there with him.</summary>
    public static bool IsAmongStrangers => Game.IsPublic() && !IsHere;

    /// <summary>Their lobby or a match of theirs opens: from now on he finds back, also when his game is killed.</summary>
    public static void Remember()
    {
        if (!Game.SFS.IsConnectedToGameRoom() || Game.GameData.GetRoomCode() is not { Length: > 0 } code) return;
        if (Game.IsPublic()) sLast.Value?.GoOut(code);
        else MeetAt(code, Game.Mode, Game.Map, Game.GameEventId).Note(isTornAway: true);
    }

    /// <summary>Among strangers the server tells who of them all are friends.</summary>
    /// <param name="code">Of their own room, which may play something else than this one.</param>
    public static void Meet(string code, GameMode mode, GameMap map, string eventId, string[] friends)
    {
        var last = IsHere ? sLast.Value! : MeetAt(code, mode, map, eventId);
        last.Add(id => friends.Contains(id));
        last.Note(isTornAway: true);
        last.GoOut(Game.GameData.GetRoomCode());
    }

    /// <summary>Whoever has to watch a match of his friends is in the next one by himself, unless the room is locked.</summary>
    public static async Task TellWhoCameLate()
    {
        // not behind the loading picture
        do await Clock.Delay(kLooksEvery);
        while (UIManager.Instance.IsLoading);
        if (Game.GameData.GetCurrentGamePlayer() is not { IsSpectator: true } || IsAmongStrangers || Game.GameData.GetLockRoom()) return;
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("PARTY_HAS_BEGUN"));
    }

    /// <summary>The player is at home, and so no more in their room.</summary>
    public static void GoApart()
    {
        if (sLast.Value is { } last) last.mIsApart = true;
    }

    /// <summary>He has said that he doesn't want to go back to them now.</summary>
    public static void Leave() => sLast.Value?.Note(isTornAway: false);

    /// <summary>Asks whoever was torn away whether he wants to go back.</summary>
    public static void AskBack() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Format("PARTY_GOES_ON", Names),
        onClickOfPosBtn: AnswerYes, posBtnText: ScriptLocalization.Get("BACK_TO_PARTY"),
        onClickOfNegBtn: Leave, negBtnText: QZ_UI_Screen_Strings.CANCEL, canCloseViaBackButton: false);

    /// <summary>Once, when nothing else wants to be read.</summary>
    public static void TellWayBack()
    {
        if (sLast.Value is not { mIsApart: true, mIsTold: false } last) return;
        last.mIsTold = true;
        if (Names is { Length: > 0 } names) ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("PARTY_WAY_BACK", names));
    }

    /// <summary>Asks for their room, which opens anew if all have left it.</summary>
    public static void GoBack()
    {
        if (sLast.Value is not { mMeeting: var meeting } last) return;
        // a room that did not open must not leave the next one, maybe among strangers, with their invitations
        _ = new RoomAnswer(last.OnBack, refused: () => { });
        Game.SFS.MeetAgain(meeting.Code, meeting.Mode, meeting.Map, meeting.EventId);
    }

    /// <summary>Opens another room, in which they may play anything: those of a moment ago get an invitation there, and need no code.</summary>
    public static void OpenAnother()
    {
        if (sLast.Value is { } last && last.mMeeting.Until > Util.CurrentUTCTimestamp) _ = new RoomAnswer(last.SendForFriends, refused: () => { });
        Game.SFS.HostGame(TeamMatch.Mode, TeamMatch.Map, TeamMatch.EventId);
    }

    /// <summary>Whom the player wants out he doesn't send for.</summary>
    public static void Avoid(string playerId)
    {
        if (sLast.Value is { } last && last.mMeeting.People.Remove(playerId)) last.Store();
    }

    public void Dispose()
    {
        Game.RaiseEvent -= OnGameEvent;
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
    }

    static LastParty MeetAt(string code, GameMode mode, GameMap map, string eventId)
    {
        var known = sLast.Value?.mMeeting is { } before && before.Code == code ? before.People : [];
        double until = Util.CurrentUTCTimestamp + MatchRules.Of<LobbyRules>().KeepSeat.Party;
        return sLast.Value = new LastParty(new Meeting(code, mode, map, eventId, known, until));
    }

    static LastParty? Restore() =>
        ConfigFile.Parse<Meeting>(LocalStorage.Instance.GetString(kStored)) is { } meeting ? new(meeting) : null;

    static void AnswerYes()
    {
        if (!RoomEntry.IsLineGood()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        GoBack();
    }

    /// <summary>Who finds nobody there sends for his friends.</summary>
    void OnBack()
    {
        mIsApart = false;
        Note(isTornAway: true);
        if (Game.GameData.GetAllGamePlayersInclGameEnd()?.Exists(player => mMeeting.People.ContainsKey(player.Id)) != true) SendForFriends();
    }

    void SendForFriends()
    {
        var link = Game.GetMatchRequestDeeplinkData();
        link.SenderId = VLSDKManager.PlayerId;
        foreach (string friend in mMeeting.People.Keys) RoomInvitation.Send(new VLUser { playerId = friend }, link, _ => { });
    }

    void OnActorAdded(ActorAddedEventArgs came)
    {
        if (came.ActorAdded.Type == Types.PLAYER) OnSomebodyCame();
    }

    /// <summary>The game or the server may end in the next moment.</summary>
    void OnSomebodyCame()
    {
        if (Game.GameData.GetRoomCode() == mMeeting.Code) Note(mMeeting.IsTornAway);
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is PlayerJoinedEvent) OnSomebodyCame();
        if (told is not DisconnectedEvent lost) return;
        if (lost.Reason == DisconnectionReason.EVICT_KICKED)
        {
            // strangers who want him out say nothing of his friends
            if (!Game.IsPublic()) Forget();
        }
        // as long as he was there somebody more may have come
        else if (lost is { Reason: DisconnectionReason.USER_REQUESTED_LEAVE, ErrorCode: ErrorCode.NONE }) Note(isTornAway: false);
    }

    void GoOut(string code)
    {
        if (mIsApart || code == mMeeting.Code) return;
        mMeeting.Outing = code;
        Store();
    }

    void Forget()
    {
        LocalStorage.Instance.DeleteKey(kStored);
        sLast.Value = null;
    }

    void Note(bool isTornAway)
    {
        mMeeting.IsTornAway = isTornAway;
        // a host may also open their own room to strangers
        if (Game.GameData.GetRoomCode() == mMeeting.Code && !Game.IsPublic()) Add(id => !GamePeople.IsOne(id));
        Store();
    }

    void Add(Predicate<string> isFriend)
    {
        foreach (var player in Game.GameData.GetAllGamePlayersInclGameEnd() ?? [])
            if (!player.IsMe && isFriend(player.Id)) mMeeting.People[player.Id] = player.Name();
    }

    void Store() => LocalStorage.Instance.SetString(kStored, JsonSerializer.Serialize(mMeeting));

    /// <param name="People">The others, by id and name.</param>
    /// <param name="Until">So long he is asked whether he wants to go back.</param>
    sealed record Meeting(string Code, GameMode Mode, GameMap Map, string EventId, Dictionary<string, string> People, double Until)
    {
        /// <summary>He has not left them by himself.</summary>
        public bool IsTornAway { get; set; }

        /// <summary>The code of the room among strangers into which they have last gone together.</summary>
        public string Outing { get; set; } = "";
    }
}
