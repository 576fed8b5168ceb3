/*
 * Builds the payloads of deeplinks for match and friend requests, as static extensions that leave
 * the manager's stored requests untouched. Match links open the "join" view and friend links open
 * "home". Where a request is passed in, VLRequestData.ToDictionary flattens its fields without the
 * JSON text.
 */
using Client;
using Tarsel.Core;

namespace VelMora.Core;

/// <summary>Creates the links that are sent along with requests.</summary>
public static class RequestLinks
{
    extension(VLRequestManager)
    {
        public static VLDeeplinkData GetMatchRequestDeeplinkData(string roomCode, int region, IReadOnlyDictionary<string, object?>? additionalData)
        {
            var data = new Dictionary<string, object?> { ["region"] = region, [DeeplinkConstants.RoomKey] = roomCode };
            // The caller's entries are copied last, so they win: a "region" entry in
            // additionalData replaces the region argument here, while Room below still comes from
            // roomCode.
            foreach (var (key, value) in additionalData ?? new Dictionary<string, object?>())
                data[key] = value;
            return new VLDeeplinkData { View = "join", Room = roomCode, AdditionalData = data, DeeplinkType = DeeplinkConstants.MatchRequestType };
        }

        public static VLDeeplinkData? GetMatchRequestDataForNotification(VLRequest? request, Dictionary<string, object?> additionalData)
        {
            // An invitation to a match always has data.
            if (request is null || request.data.dataAsJson == "")
                return null;
            // SenderId is the local player, whatever sender the request names. The request's own
            // sender travels in RequestData.
            return new VLDeeplinkData
            {
                View = "join",
                Room = additionalData.TryGetValue(VLRequestData.RoomKey, out var room) ? room as string : "",
                AdditionalData = additionalData,
                RequestData = VLRequestData.ToDictionary(request.data, request.expireAt, includeDataJson: false),
                SenderId = VLSDKManager.PlayerId,
                DeeplinkType = DeeplinkConstants.MatchRequestType,
            };
        }

        public static VLDeeplinkData GetFriendRequestDeeplinkData(VLRequest request) => new()
        {
            View = "home",
            AdditionalData = VLRequestData.ToDictionary(request.data, request.expireAt, includeDataJson: false),
            DeeplinkType = DeeplinkConstants.FriendRequestType,
        };
    }
}
