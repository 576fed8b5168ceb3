/*
 * Holds the fields of a request and converts them to and from the dictionaries used by
 * notifications and deeplinks. FromDictionary and ToDictionary share the key fields, and entries
 * that are missing or of an unusable type become "" or 0 instead of throwing. The expiry isn't
 * stored here: ToDictionary takes it as an argument, and VLRequest.FromNotificationData reads it
 * back with Number. The properties are virtual so that VLProtoRequestData can back them with a
 * message.
 */
using Protocol;

namespace VelMora.Core;

/// <summary>Data of a request. The signature identifies it for both players and the server.</summary>
public class VLRequestData
{
    public static readonly string SenderIdKey = ChatCommands.SENDER;
    public static readonly string ReceiverIdKey = ChatCommands.RECEIVER;
    public static readonly string SignatureKey = ChatCommands.SIGNATURE;
    public static readonly string TimestampKey = ChatCommands.SAID_AT;
    public static readonly string DataAsJsonKey = ChatCommands.REQUEST_DATA;
    public static readonly string TypeKey = ChatCommands.REQUEST_TYPE;
    public static readonly string ExpiryKey = ChatCommands.EXPIRES;
    public static readonly string RoomKey = "room";
    public static readonly string AcceptResponse = "accept";
    public static readonly string RejectResponse = "reject";

    Dictionary<string, object?>? mDataDict;

    public virtual string gameId { get; set; } = "";
    public virtual VLRequestType type { get; set; }
    public virtual string senderId { get; set; } = "";
    public virtual string receiverId { get; set; } = "";
    public virtual string signature { get; set; } = "";
    public virtual string dataAsJson { get; set; } = "";
    public virtual long Timestamp { get; set; }

    /// <summary>
    /// Parsed on first use and then kept, so set dataAsJson before reading this; a later change to
    /// the text doesn't reach a dictionary that is already cached.
    /// </summary>
    public Dictionary<string, object?>? DataDict => mDataDict ??= Json.ReadObject(dataAsJson);

    /// <summary>Details of an invitation to a match, such as room, mode and map; null for other requests.</summary>
    public Dictionary<string, object?>? SubDataDict => DataDict?.GetValueOrDefault("data") as Dictionary<string, object?>;

    /// <summary>
    /// The game isn't read from the dictionary, so gameId stays ""; VLRequest.FromRequestData sets
    /// it on the request instead.
    /// </summary>
    public static VLRequestData FromDictionary(IReadOnlyDictionary<string, object?> requestDict) => new()
    {
        dataAsJson = Text(DataAsJsonKey, requestDict),
        senderId = Text(SenderIdKey, requestDict),
        receiverId = Text(ReceiverIdKey, requestDict),
        signature = Text(SignatureKey, requestDict),
        Timestamp = Number(TimestampKey, requestDict),
        type = (VLRequestType)Number(TypeKey, requestDict),
    };

    /// <param name="expiry">When the request expires, as Unix time in seconds; 0 if never.</param>
    public static Dictionary<string, object?> ToDictionary(VLRequestData requestData, long expiry, bool includeDataJson)
    {
        var data = new Dictionary<string, object?> { [SenderIdKey] = requestData.senderId, [ReceiverIdKey] = requestData.receiverId };
        if (includeDataJson)
            data[DataAsJsonKey] = requestData.dataAsJson;
        data[TimestampKey] = requestData.Timestamp;
        data[SignatureKey] = requestData.signature;
        // Written as a number because Number has no case for an enum value and would read one back
        // as 0.
        data[TypeKey] = (int)requestData.type;
        data[ExpiryKey] = expiry;
        return data;
    }

    /// <summary>
    /// A value that isn't a string, such as a number, gives "" just as a missing key does.
    /// </summary>
    static string Text(string key, IReadOnlyDictionary<string, object?> data) => data.GetValueOrDefault(key) as string ?? "";

    /// <summary>Reads a number; 0 if there is none.</summary>
    internal static long Number(string key, IReadOnlyDictionary<string, object?> data) => data.GetValueOrDefault(key) switch
    {
        long whole => whole,
        int whole => whole,
        double fraction => (long)fraction,
        string text when long.TryParse(text, out var whole) => whole,
        _ => 0,
    };
}
