using Api;
using Client;
using Tarsel.Core;

namespace QZ.UI.Requests;

/// <summary>Data of a row about a message in the inbox, with the message's options and link.</summary>
public sealed class SystemMessageData : RowData
{
    public PlayerMessage? Data { get; set; }

    public SystemMessageCustomData? customData => ConfigFile.Parse<SystemMessageCustomData>(Data?.DataAsJson, anyCase: true);
    public VLDeeplinkData? deeplinkData => string.IsNullOrEmpty(Data?.DeepLink) ? null : VLDeeplinkData.FromJSONString(Data.DeepLink);
    public bool IsRead => Data?.Read ?? true;
    public InboxMessageType Type => (InboxMessageType)(Data?.Type ?? 0);
    public long SentTimeStamp => Data?.SentTimestamp ?? 0;
    public long ExpiryTimeStamp => Data?.TimerEndtime ?? 0;
}
