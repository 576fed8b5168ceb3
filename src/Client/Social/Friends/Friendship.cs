using Tarsel.Analytics;

namespace Client;

/// <summary>The way to become the friend of somebody whom the player meets in a room.</summary>
public static class Friendship
{
    /// <summary>A second tap would be told that there is nothing left to answer.</summary>
    static readonly PlayerOwned<HashSet<string>> sAnswering = new(() => []);

    static VLRequestManager Requests => VLRequestManager.Instance;

    public static PlayerAsFriendState With(string playerId) =>
        VLSDKManager.IsMe(playerId) ? PlayerAsFriendState.eMe
        : VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId) ? PlayerAsFriendState.eFriend
        : Requests.HasRecievedFriendRequestFrom(playerId) ? PlayerAsFriendState.eRequestRecieved
        : Requests.IsFriendRequestAlreadySentTo(playerId) ? PlayerAsFriendState.eRequestSent
        : PlayerAsFriendState.eAddFriend;

    /// <summary>The callback hears how far the two are afterwards.</summary>
    public static void Ask(VLUser user, EventLocation place, Action<PlayerAsFriendState> onAnswer) =>
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND, user, "", answer =>
        {
            if (!answer.IsSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            onAnswer(StateAfter(answer.IsSuccess, RequestAction.Sent, user.playerId, place));
        });

    /// <summary>Likewise; he may have taken his request back since.</summary>
    public static void Accept(string playerId, EventLocation place, Action<PlayerAsFriendState> onAnswer)
    {
        if (Requests.GetFriendRequestSentFrom(playerId) is not { data: { } request })
        {
            onAnswer(With(playerId));
            return;
        }
        if (!sAnswering.Value.Add(playerId))
        {
            onAnswer(PlayerAsFriendState.eRequestRecieved);
            return;
        }
        VLSDKManager.Instance.AcceptRequest(VLConstants.ClientGameId, request.signature, VLRequestType.FRIEND, VLSDKManager.PlayerId,
            answer =>
            {
                sAnswering.Value.Remove(playerId);
                if (!answer.IsSuccess) TellFailure();
                onAnswer(StateAfter(answer.IsSuccess, RequestAction.Accepted, playerId, place));
            });
    }

    /// <summary>The callback hears whether the request is gone.</summary>
    public static void Decline(string playerId, Action<bool> onAnswer)
    {
        if (Requests.GetFriendRequestSentFrom(playerId) is not { data: { } request })
        {
            onAnswer(true);
            return;
        }
        if (!sAnswering.Value.Add(playerId))
        {
            onAnswer(false);
            return;
        }
        VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.signature, VLRequestType.FRIEND, VLSDKManager.PlayerId, answer =>
        {
            sAnswering.Value.Remove(playerId);
            if (answer.IsSuccess) QZ_GameEventHandler.Instance().OnFriendRequestDeclined?.Invoke();
            else TellFailure();
            onAnswer(answer.IsSuccess);
        });
    }

    public static void End(string friendId, Action? onAnswer = null) => VLSDKManager.Instance.RemoveFriend(friendId, VLConstants.ClientGameId, answer =>
    {
        if (!answer.IsSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        onAnswer?.Invoke();
    });

    /// <summary>There may be nothing left to answer: by the next try the game knows.</summary>
    static void TellFailure()
    {
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        Requests.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
    }

    /// <summary>What failed can be tried again.</summary>
    static PlayerAsFriendState StateAfter(bool isSuccess, RequestAction action, string playerId, EventLocation place)
    {
        if (!isSuccess) return With(playerId);
        QZGameAnalyticsDataHandler.LogFriendInvite(action, playerId, place);
        return action == RequestAction.Accepted ? PlayerAsFriendState.eFriend : PlayerAsFriendState.eRequestSent;
    }
}
