using Protocol.Rooms;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Brings the player into the room to which a link leads, or into the next public one of a mode.</summary>
sealed class LinkedRoom
{
    const string kLinkSource = "link_source";

    RoomAnswer? mAnswer;
    bool mIsLeaving;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>A link has asked for a room, and the answer is not there yet.</summary>
    public bool IsJoiningGameViaDeeplink => mIsLeaving || mAnswer != null;

    public async Task Join(VLDeeplinkData record)
    {
        if (IsJoiningGameViaDeeplink || record.Room is not { Length: > 0 } room || !Game.CanJoinRoom(room)) return;
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (MenuRoad.IsIn(room))
        {
            // who watches there is offered a place by his host
            if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) RoomEntry.TakePlace();
            return;
        }
        await Leave();
        bool isInvited = record.DeeplinkType is DeeplinkConstants.JoinLinkType or DeeplinkConstants.MatchRequestType;
        var way = isInvited ? JoinType.GAME_INVITE : GetDeeplinkAdditionalData(record)?.joinType ?? JoinType.CODE;
        if (record.DeeplinkType == DeeplinkConstants.JoinLinkType)
        {
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Shared_Link);
            if (record.AdditionalData?.GetValueOrDefault(kLinkSource) is string source) QZGameAnalyticsDataHandler.SetCurrentLinkLocation(source);
        }
        Enter(() => Game.JoinRoom(room, way, record.SenderId ?? ""));
    }

    /// <summary>Without a mode: the one in the mansion that the player does not know yet.</summary>
    public async Task QuickPlay(VLDeeplinkData record)
    {
        if (IsJoiningGameViaDeeplink || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        await Leave();
        var map = GetDeeplinkAdditionalData(record) is { map: not GameMap.NONE and var wish } ? wish : GameMap.MANSION;
        Enter(() => Game.SFS.QuickPlay(ModeOf(record), map));
    }

    /// <summary>Into another match among strangers, from the end of one.</summary>
    /// <param name="card">What had started that one; null for a plain match.</param>
    public async Task PlayNext(GameMode mode, GameMap map, GameEventEntryDetail? card)
    {
        await Leave();
        if (card is not null) Game.QuickPlay(card, Expect);
        else Enter(() => Game.SFS.QuickPlay(mode, map));
    }

    /// <summary>To the friends of the last match, unless they have put him out since.</summary>
    public async Task GoBack()
    {
        await Leave();
        if (LastParty.IsThere) Enter(LastParty.GoBack);
        else QZPopUpManager.Instance?.ShowNotice(CoreEvent.ErrorCodeLocalizedMsg(ErrorCode.KICKED_FROM_GAME));
    }

    /// <summary>Into the match of an event that costs nothing.</summary>
    public void Play(GameEventEntryDetail entry)
    {
        if (!IsJoiningGameViaDeeplink) Game.QuickPlay(entry, Expect);
    }

    public static GameMode ModeOf(VLDeeplinkData record) =>
        GetDeeplinkAdditionalData(record) is { mode: not GameMode.NONE and var mode } && Enum.IsDefined(mode) ? mode
        : Game.ShouldShowTutorialForMode(GameMode.MURDER_MYSTERY, true) ? GameMode.MURDER_MYSTERY : GameMode.HIDE_N_SEEK;

    /// <summary>Null for a link that says nothing of a room.</summary>
    static DeeplinkGameData? GetDeeplinkAdditionalData(VLDeeplinkData record) => record.AdditionalData is { } more ? new(more) : null;

    async Task Leave()
    {
        mIsLeaving = true;
        try
        {
            await MenuRoad.GoHome();
        }
        finally
        {
            mIsLeaving = false;
        }
    }

    void Enter(Action ask)
    {
        Expect();
        ask();
    }

    /// <summary>From now on the server's answer decides. Why it failed is told by the menus, as for every other way into a room.</summary>
    void Expect()
    {
        mAnswer?.Dispose();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        mAnswer = new RoomAnswer(OnEntered, OnRefused);
    }

    void OnEntered()
    {
        mAnswer = null;
        Safely.Call(GameActionManager.SDKActions.OnJoinedRoomViaDeeplink);
        QZUIManager.Instance.LoadGameLobby(false, false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }

    void OnRefused()
    {
        mAnswer = null;
        UIManager.Instance.PopLoadingScreen();
    }
}
