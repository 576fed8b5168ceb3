using Client;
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
}
