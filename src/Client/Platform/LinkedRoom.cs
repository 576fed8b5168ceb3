using Protocol.Rooms;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Brings the player into the room to which a link leads, or into a public one.</summary>
sealed class LinkedRoom
{
    const string kLinkSource = "link_source";

    RoomResponse? mResponse;
    bool mIsLeaving;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while the player is on the way into a room, until the server has responded.</summary>
    public bool IsJoiningGameViaDeeplink => mIsLeaving || mResponse != null;

    public async Task Join(VLDeeplinkData link)
    {
        if (IsJoiningGameViaDeeplink || link.Room is not { Length: > 0 } room || !Game.CanJoinRoom(room)) return;
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (MenuNavigation.IsIn(room))
        {
            // A spectator was invited to play in the room that they are watching.
            if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) RoomEntry.JoinAsPlayer();
            return;
        }
        await Leave();
        bool isInvited = link.DeeplinkType is DeeplinkConstants.JoinLinkType or DeeplinkConstants.MatchRequestType;
        var joinMethod = isInvited ? JoinType.GAME_INVITE : GetDeeplinkAdditionalData(link)?.joinType ?? JoinType.CODE;
        if (link.DeeplinkType == DeeplinkConstants.JoinLinkType)
        {
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Shared_Link);
            if (link.AdditionalData?.GetValueOrDefault(kLinkSource) is string source) QZGameAnalyticsDataHandler.SetCurrentLinkLocation(source);
        }
        Enter(() => Game.JoinRoom(room, joinMethod, link.SenderId ?? ""));
    }

    /// <summary>Joins a public room for the mode and the map that the link names, or for default ones.</summary>
    public async Task QuickPlay(VLDeeplinkData link)
    {
        if (IsJoiningGameViaDeeplink || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        await Leave();
        var map = GetDeeplinkAdditionalData(link)?.map ?? GameMap.NONE;
        if (map == GameMap.NONE) map = GameMap.MANSION;
        Enter(() => Game.SFS.QuickPlay(ModeOf(link), map));
    }

    /// <summary>Leaves the match and joins another public one.</summary>
    /// <param name="entry">Event to play; null to choose a match by mode and map.</param>
    public async Task PlayNext(GameMode mode, GameMap map, GameEventEntryDetail? entry)
    {
        await Leave();
        if (entry is not null) Game.QuickPlay(entry, whenAsked: WaitForResponse);
        else Enter(() => Game.SFS.QuickPlay(mode, map));
    }

    /// <summary>Goes back to the party of the last match, unless the party has kicked the player since.</summary>
    public async Task RejoinParty()
    {
        await Leave();
        if (LastParty.Exists) Enter(LastParty.RejoinFriends);
        else QZPopUpManager.Instance?.ShowNotice(CoreEvent.ErrorCodeLocalizedMsg(ErrorCode.KICKED_FROM_GAME));
    }

    /// <summary>Joins the match of a free event.</summary>
    public void Play(GameEventEntryDetail entry)
    {
        if (!IsJoiningGameViaDeeplink) Game.QuickPlay(entry, whenAsked: WaitForResponse);
    }

    /// <summary>
    /// The mode that a link names. If the link names none, murder mystery if players without experience may play it, otherwise hide-and-seek.
    /// </summary>
    public static GameMode ModeOf(VLDeeplinkData link)
    {
        if (GetDeeplinkAdditionalData(link) is { mode: not GameMode.NONE and var mode } && Enum.IsDefined(mode)) return mode;
        // Despite its name, the method tells whether players without experience may play the mode.
        bool isOpenToBeginners = Game.ShouldShowTutorialForMode(GameMode.MURDER_MYSTERY, isPublic: true);
        return isOpenToBeginners ? GameMode.MURDER_MYSTERY : GameMode.HIDE_N_SEEK;
    }

    /// <summary>Returns what a link says about a room, or null if it says nothing.</summary>
    static DeeplinkGameData? GetDeeplinkAdditionalData(VLDeeplinkData link) => link.AdditionalData is { } more ? new(more) : null;

    async Task Leave()
    {
        mIsLeaving = true;
        try
        {
            await MenuNavigation.GoHome();
        }
        finally
        {
            mIsLeaving = false;
        }
    }

    void Enter(Action requestRoom)
    {
        WaitForResponse();
        requestRoom();
    }

    /// <summary>Shows the loading screen and waits for the response. The menus explain a failure, as they do for every other way into a room.</summary>
    void WaitForResponse()
    {
        mResponse?.Dispose();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        mResponse = new RoomResponse(OnEntered, OnRefused);
    }

    void OnEntered()
    {
        mResponse = null;
        Safely.Call(GameActionManager.SDKActions.OnJoinedRoomViaDeeplink);
        // The loaded scene closes the loading screen when it is ready.
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }

    void OnRefused()
    {
        mResponse = null;
        UIManager.Instance.PopLoadingScreen();
    }
}
