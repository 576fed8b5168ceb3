using Api;
using Client;

namespace VelMora.Core;

/// <summary>Stores the signed-in player's messages and fetches them again about every minute, except during matches.</summary>
public sealed class InboxManager : PollRequestSubscriber, IPlayerInboxService
{
    readonly IInboxService messageClient;
    bool isFetching;
    Dictionary<string, PlayerMessage>? messageCollection;

    public InboxManager(IInboxService service)
    {
        messageClient = service;
        PollRequestManager.GetInstance().Register(this);
    }

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => isFetching;
    public override float PollRateInSeconds => 60;

    /// <summary>Messages in the order in which the server lists them; null until the first one has arrived.</summary>
    public PlayerMessage[]? Messages => messageCollection?.Values.ToArray();

    public override async Task<bool> SendRequest()
    {
        if (isFetching)
            return false;
        isFetching = true;
        try
        {
            await FetchMessages();
        }
        finally
        {
            isFetching = false;
        }
        return true;
    }

    /// <summary>Fetches the messages. If that fails, the response contains those that are already known.</summary>
    public async Task<VLAPIResponse<IEnumerable<PlayerMessage>>> FetchMessages()
    {
        var response = await messageClient.FetchMessages(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        if (!response.IsSuccess)
            return new VLAPIResponse<IEnumerable<PlayerMessage>>(response.Status, response.StatusMessage, Messages);
        UpdateMessages(response.Response, shouldClearOld: true);
        return response;
    }

    public async Task<VLAPIResponse<bool>> PerformMessageAction(PlayerMessage message, string action)
    {
        var response = await messageClient.PerformMessageAction(VLConstants.ClientGameId, VLSDKManager.PlayerId, message.Id, action);
        if (response.IsSuccess)
            message.Tags.Add(action);
        return response;
    }

    public async Task<VLAPIResponse<bool>> PerformMessageAction(PlayerMessage message, MessageActionType actionType)
    {
        var response = await PerformMessageAction(message, GetAction(actionType));
        // If the server has refused, the next fetch brings the message back.
        if (actionType == MessageActionType.Delete)
            RemoveMessage(message.Id);
        return response;
    }

    public void UpdateMessages(IEnumerable<PlayerMessage>? messages, bool shouldClearOld)
    {
        // Once the old ones are cleared, all messages count as new.
        if (shouldClearOld)
            messageCollection?.Clear();
        if (messages is null)
            return;
        var added = new List<PlayerMessage>();
        foreach (var message in messages)
        {
            messageCollection ??= [];
            if (!messageCollection.ContainsKey(message.Id))
                added.Add(message);
            messageCollection[message.Id] = message;
        }
        InboxEvents.OnInboxRefreshed?.Invoke(Messages);
        if (added.Count > 0)
            InboxEvents.OnNewInboxMessage?.Invoke(added);
    }

    public void RemoveMessage(string id) => messageCollection?.Remove(id);

    public static string GetAction(MessageActionType actionType) => actionType switch
    {
        MessageActionType.Read => "read",
        MessageActionType.Delete => "delete",
        _ => "",
    };
}
