using Tarsel.Core;

namespace Client;

/// <summary>Creates links that players share.</summary>
public static class QZShareUtility
{
    /// <param name="additionalData">
    /// More parameters for the top level of the link, not for its <see cref="DeeplinkConstants.AdditionalDataKey"/> entry; null for none.
    /// </param>
    public static void GetRoomShareLink(string roomCode, string linkId, int serverRegion, SocialMediaShareSource shareSource,
        IReadOnlyDictionary<string, object?>? additionalData, Action<bool, string> onShareLinkGenerated)
    {
        var link = new Dictionary<string, object?>
        {
            [DeeplinkConstants.ViewNameKey] = QZDeeplinkConstants.JoinRoomView,
            [DeeplinkConstants.RoomKey] = roomCode,
            [DeeplinkConstants.DeeplinkTypeKey] = DeeplinkConstants.JoinLinkType,
            [DeeplinkConstants.SenderIdParamKey] = VLSDKManager.PlayerId,
            [DeeplinkConstants.AdditionalDataKey] = new Dictionary<string, object?>
            {
                ["link_source"] = shareSource.ToString(),
                // Reported to the analytics when the link is followed.
                ["linkID"] = linkId,
                ["region"] = serverRegion,
            },
        };
        foreach (var (key, value) in additionalData ?? new Dictionary<string, object?>()) link[key] = value;
        GetShareLink(link, preRegDataDict: null, onShareLinkGenerated);
    }

    public static void GetShareLink(IReadOnlyDictionary<string, object?> linkParameters, IReadOnlyDictionary<string, object?>? preRegDataDict,
        Action<bool, string> onShareLinkGenerated)
    {
        if (ShareLinkManager.GetInstance() is { } links) links.GetShareLink(linkParameters, preRegDataDict, onShareLinkGenerated);
        else onShareLinkGenerated(false, "");
    }
}
