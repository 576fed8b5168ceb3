using Tarsel.Analytics;

namespace Client;

/// <summary>Sends and answers friend requests, and ends friendships. Shows a notice if that fails.</summary>
public static class Friendship
{
    /// <summary>Players whose request is being answered. A second tap is ignored, since the server would report that the request is gone.</summary>
    static readonly PlayerOwned<HashSet<string>> sAnswering = new(() => []);

    static VLRequestManager Requests => VLRequestManager.Instance;

    public static PlayerAsFriendState StateWith(string playerId)
    {
        if (VLSDKManager.IsMe(playerId)) return PlayerAsFriendState.eMe;
        if (VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId)) return PlayerAsFriendState.eFriend;
        if (Requests.HasRecievedFriendRequestFrom(playerId)) return PlayerAsFriendState.eRequestRecieved;
        return Requests.IsFriendRequestAlreadySentTo(playerId) ? PlayerAsFriendState.eRequestSent : PlayerAsFriendState.eAddFriend;
    }

    /// <summary>Sends a friend request. The callback gets the state of the friendship afterwards.</summary>
    public static void SendRequest(VLUser user, EventLocation location, Action<PlayerAsFriendState> onAnswer) =>
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND, user, jsonData: "", answer =>
        {
            if (!answer.IsSuccess)
            {
                QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
                onAnswer(StateWith(user.playerId));
                return;
            }
            QZGameAnalyticsDataHandler.LogFriendInvite(RequestAction.Sent, user.playerId, location);
            onAnswer(PlayerAsFriendState.eRequestSent);
        });

    /// <summary>Accepts a friend request, if it still exists. The callback gets the state of the friendship afterwards.</summary>
    public static void Accept(string playerId, EventLocation location, Action<PlayerAsFriendState> onAnswer)
    {
        if (Requests.GetFriendRequestSentFrom(playerId) is not { data: { } request })
        {
            onAnswer(StateWith(playerId));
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
                if (!answer.IsSuccess)
                {
                    ShowFailure();
                    onAnswer(StateWith(playerId));
                    return;
                }
                QZGameAnalyticsDataHandler.LogFriendInvite(RequestAction.Accepted, playerId, location);
                onAnswer(PlayerAsFriendState.eFriend);
            });
    }

    /// <summary>Declines a friend request. The callback gets false if the request may still be open.</summary>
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
            else ShowFailure();
            onAnswer(answer.IsSuccess);
        });
    }

    public static void End(string friendId, Action? onAnswer = null) => VLSDKManager.Instance.RemoveFriend(friendId, VLConstants.ClientGameId, answer =>
    {
        if (!answer.IsSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        onAnswer?.Invoke();
    });

    /// <summary>Shows an error and fetches the friend requests again, since the player may have answered one that no longer exists.</summary>
    static void ShowFailure()
    {
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        Requests.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
    }
}
