using Client;
using Protocol.Rooms;
using Tarsel.Core;

namespace QZ.UI;

/// <summary>Invites friends to the player's room, with a request and a push notification.</summary>
public static class RoomInvitation
{
    /// <param name="answered">Called with true if the invitation was sent, otherwise with false.</param>
    public static void Send(VLUser friend, VLDeeplinkData link, Action<bool> answered) =>
        VLSDKManager.Instance.SendRequest(VLRequestType.MATCH, friend, VLDeeplinkData.ToJSONString(link), answer =>
        {
            bool isSent = answer is { IsSuccess: true, Response: not null };
            if (isSent) VLSDKManager.Instance.SendMatchRequestNotification(answer.Response!, link.AdditionalData ?? [], callback: null);
            answered(isSent);
        }, matchId: link.Room ?? "");

    /// <summary>Sends open invitations to the room again if its mode, map or event has changed since.</summary>
    /// <param name="link">Link to the room with its current settings.</param>
    public static void RenewInvitations(VLDeeplinkData link)
    {
        if (link.Room is not { Length: > 0 } room) return;
        foreach (var request in VLRequestManager.Instance.MatchRequests.Values.Where(IsOpen).ToList())
        {
            var invitedTo = VLDeeplinkData.FromJSONString(request.data.dataAsJson);
            if (GameOf(invitedTo) != GameOf(link))
                VLSDKManager.Instance.SendRequest(VLRequestType.MATCH, request.ReceiverId, VLDeeplinkData.ToJSONString(link), callback: null, room);
        }

        bool IsOpen(VLRequest request)
        {
            if (request is not { IsSentByMe: true, IsExpired: false }) return false;
            bool isForThisRoom = request.data.signature.StartsWith(room + "_", StringComparison.Ordinal);
            return isForThisRoom && !IsHere(request.ReceiverId);
        }
    }

    public static bool IsHere(string playerId) => GameManager.GetInstance().GameData.GetInGamePlayers()?.Exists(player => player.Id == playerId) ?? false;

    static (GameMode, GameMap, string) GameOf(VLDeeplinkData link)
    {
        var room = new DeeplinkGameData(link.AdditionalData ?? []);
        return (room.mode, room.map, room.eventId);
    }
}
