using Client;
using Protocol.Rooms;
using Tarsel.Core;

namespace QZ.UI;

/// <summary>Asks a friend into the player's room, in the game and by a notice on his device.</summary>
public static class RoomInvitation
{
    /// <param name="answered">Hears whether it was sent.</param>
    public static void Send(VLUser friend, VLDeeplinkData link, Action<bool> answered) =>
        VLSDKManager.Instance.SendRequest(VLRequestType.MATCH, friend, VLDeeplinkData.ToJSONString(link), answer =>
        {
            bool isSent = answer is { IsSuccess: true, Response: not null };
            if (isSent) VLSDKManager.Instance.SendMatchRequestNotification(answer.Response!, link.AdditionalData ?? [], null);
            answered(isSent);
        }, link.Room ?? "");

    /// <summary>The room may play something else by now: whoever has not answered yet reads it on his invitation.</summary>
    /// <param name="link">To the room as it is.</param>
    public static void Follow(VLDeeplinkData link)
    {
        if (link.Room is not { Length: > 0 } room) return;
        var open = VLRequestManager.Instance.MatchRequests.Values.Where(request => request is { IsSentByMe: true, IsExpired: false }
            && request.data.signature.StartsWith(room + "_", StringComparison.Ordinal) && !IsHere(request.ReceiverId));
        foreach (var request in open.ToList())
            if (GameOf(VLDeeplinkData.FromJSONString(request.data.dataAsJson)) != GameOf(link))
                VLSDKManager.Instance.SendRequest(VLRequestType.MATCH, request.ReceiverId, VLDeeplinkData.ToJSONString(link), null, room);
    }

    public static bool IsHere(string playerId) => GameManager.GetInstance().GameData.GetInGamePlayers()?.Exists(player => player.Id == playerId) ?? false;

    static (GameMode, GameMap, string) GameOf(VLDeeplinkData link)
    {
        var room = new DeeplinkGameData(link.AdditionalData ?? []);
        return (room.mode, room.map, room.eventId);
    }
}
