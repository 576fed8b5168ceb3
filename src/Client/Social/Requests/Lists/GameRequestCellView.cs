/*
 * Shows one invitation and lets the player accept it, decline it or look at its sender's profile.
 * SetData can be called again for another invitation, so it resets what the last one left behind;
 * SetGameMapInfo adds an event's images later. Both answers are asynchronous, and mIsAnswering
 * blocks further answers until the result is in. The owner hears of the outcome through mResponse:
 * directly when accepting ends, but only after the tearing animation when declining.
 */
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.Core;

namespace QZ.UI.Friends;

/// <summary>Row for an invitation to a match, drawn as a ticket.</summary>
public sealed class GameRequestCellView : BaseCellView
{
    const float kTearTime = 0.3f, kTearAngle = -12, kFallDistance = 220;

    [Field] Label mWho = null!, mMode = null!, mMap = null!;

    // Null on small cards, such as the one in the chat.
    [Field] Label? mShortId, mTime;
    [Field] Button? m_avatarBtn;
    [Field] Image? m_friendIcon, mMapBg, mMapIcon;
    [Field] Node? mMapHolder;
    [Field] Button mAccept = null!, mDecline = null!;
    [Field] Node mStub = null!;

    RequestRowData? mRequest;
    Action<bool>? mResponse;
    bool mIsAnswering;

    protected override void OnCreated()
    {
        mAccept.Tapped += OnAcceptBtnTapped;
        mDecline.Tapped += OnDeclineBtnTapped;
        if (m_avatarBtn != null) m_avatarBtn.Tapped += OnAvatarClicked;
    }

    /// <param name="response">Called with true when the player has accepted and joins the room, else with false.</param>
    /// <param name="isFirst">True to highlight the accept button.</param>
    public void SetData(RequestRowData request, Action<bool> response, bool isFirst)
    {
        SetData(request);
        mRequest = request;
        mResponse = response;
        mIsAnswering = false;
        RestoreStub();
        // Stays null if the link has no additional data. The mode and map are then left blank, and
        // no event is looked up.
        var room = VLDeeplinkData.FromJSONString(request.DeeplinkJson).AdditionalData is { } details ? new DeeplinkGameData(details) : null;
        mWho.Text = Label.Escape(ScriptLocalization.Format("{0} sent a game request!", request.DisplayName));
        mShortId?.Text = request.ShortId == "" ? "" : "#" + request.ShortId;
        mTime?.Text = Util.GetRelativeTimeString(VLSDKManager.ToLocalClock(request.RequestTimeStamp), isShort: true);
        ShowModeAndMap(room);
        mAccept.Style = isFirst ? "primary-ring" : "primary";
        SetPlayerAvatar();
        // Not awaited, so the row can be used at once with the sender's icon. An invitation
        // without an event id keeps that icon.
        if (room is { eventId.Length: > 0 }) SetGameMapInfo(room.eventId).Forget();
    }

    /// <summary>Puts the stub back in its place. It is torn off when the player declines an invitation.</summary>
    void RestoreStub()
    {
        // A tear that is still running has to stop first, or it would go on moving the stub after
        // the reset. The tear changes only Y and the angle, so X is kept.
        Tween.StopAll(mStub);
        mStub.Rect!.Position = mStub.Rect.Position with { Y = 0 };
        mStub.Angle = 0;
    }

    void ShowModeAndMap(DeeplinkGameData? room)
    {
        if (room == null)
        {
            mMode.Text = "";
            mMap.Text = "";
            return;
        }
        mMode.Text = GetModeNameForGameRequest(room).ToUpperInvariant();
        string mapName = SceneLoadingScreen.NameOf(room.map);
        // Some events are named after their map.
        mMap.Text = mapName == mMode.Text ? "" : mapName;
    }

    public static string GetModeNameForGameRequest(DeeplinkGameData room)
    {
        // An invitation with the mode NONE is named as if it were for kUsualMode.
        GameMode mode = room.mode == GameMode.NONE ? ClassicChoices.kUsualMode : room.mode;
        return GameManager.GetMatchName(room.eventId, mode, room.map);
    }

    void SetPlayerAvatar()
    {
        // A reused row may still show the images of an event, so it goes back to the icon before
        // anything is loaded.
        ShowEvent(isEvent: false);
        var hero = mRequest?.GameDetails is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : null;
        IconManager.Instance.SetHeroIcon(m_friendIcon, hero?.Configuration.HeroName ?? "", isProfile: true);
    }

    /// <summary>Shows the images of an event in place of the sender's icon.</summary>
    async Task SetGameMapInfo(string eventId)
    {
        // Remembered to find out after the await whether the row still shows the same invitation.
        var request = mRequest;
        if (GameEventManager.GetInstance() is not { } manager) return;
        var events = await manager.FetchGameEventsAndDetails(fetchCached: true).For(this);
        var look = events?.Find(entry => entry.eventEntry?.Id == eventId)?.eventCustomData;
        // Without this check, a slow answer could put one event's images on another invitation. An
        // unknown event leaves the sender's icon in place.
        if (look == null || request != mRequest) return;
        ShowEvent(isEvent: true);
        IconManager.Instance.DownloadAndSetIconSprite(look.smallTileBGImg, mMapBg);
        IconManager.Instance.DownloadAndSetIconSprite(look.ModeIcon, mMapIcon);
    }

    void ShowEvent(bool isEvent)
    {
        mMapHolder?.Active = isEvent;
        m_avatarBtn?.Node.Active = !isEvent;
    }

    /// <summary>Accepts the invitation. If its sender is blocked, first asks the player whether to unblock them.</summary>
    void OnAcceptBtnTapped()
    {
        if (mRequest is not { } request || mIsAnswering) return;
        QZUIManager.CheckAndShowUnblockUserConfirmation(request.FriendId, mayGoOn =>
        {
            // The question about unblocking can stay open for a while, so the flag is checked
            // again in case an answer has been started since.
            if (mayGoOn && !mIsAnswering) Accept(request);
        });
    }

    void Accept(RequestRowData request)
    {
        mIsAnswering = true;
        InAppNotificationHandler.AcceptRequest(request.FriendId, accepted =>
        {
            // Released after a failure too, where accepted is null, so that the player can try
            // again. The owner is told before the room is joined.
            mIsAnswering = false;
            mResponse?.Invoke(accepted != null);
            if (accepted == null) return;
            // Set before joining, so that the join type is already in place when the join begins.
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Inbox);
            InAppNotificationHandler.JoinLobbyViaDeeplinkJson(accepted.data.dataAsJson, request.FriendId);
        }, EventLocation.Inbox_Screen);
    }

    void OnDeclineBtnTapped()
    {
        if (mRequest is not { } request || mIsAnswering) return;
        mIsAnswering = true;
        VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.RequestSignature, request.RequestType, VLSDKManager.PlayerId, answer =>
        {
            mIsAnswering = false;
            if (!answer.IsSuccess)
            {
                QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
                return;
            }
            // By now, the row may be gone or show another invitation.
            if (!this.IsAlive() || request != mRequest) return;
            QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
            mStub.TurnTo(kTearAngle, kTearTime);
            // The stub falls from 0 to -220 in 0.3 seconds. The owner is told only at the end,
            // since GameRequestListView fetches and rebuilds its rows on a negative response,
            // which would cut the animation short.
            mStub.Rect!.SlideTo(x: null, -kFallDistance, kTearTime).With(Ease.InQuad).OnEnd(() => mResponse?.Invoke(false));
        });
    }

    void OnAvatarClicked()
    {
        if (mRequest is not { } request) return;
        // A sender who isn't found among the friends gets a temporary user made from the
        // invitation, shown as being in a game.
        VLUser user = VLFriendManager.Instance.GetOstraFriendWithId(request.FriendId)
            ?? VLUser.GetUser(request.FriendId, request.DisplayName, picUrl: "", lastSigninTime: 0, OnlineStatus.InGame);
        // The user's own game details take precedence over those that came with the invitation.
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(
            new PlayerProfileInfo(user, isMyPlayer: false, request.Avatar, player: null, user.gameDetails ?? request.GameDetails));
    }
}
