using System.Reflection;
using Google.Protobuf.Reflection;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests;

/// <summary>Calls and messages that a client can send, taken from the lists of the protocol.</summary>
static class EveryMessage
{
    public static IEnumerable<MethodDescriptor> Calls() => typeof(Api.Player).Assembly.GetTypes()
        .Select(type => type.GetProperty("Descriptor", BindingFlags.Public | BindingFlags.Static))
        .Where(property => property?.PropertyType == typeof(FileDescriptor))
        .SelectMany(property => ((FileDescriptor)property!.GetValue(null)!).Services)
        .SelectMany(service => service.Methods);

    /// <summary>
    /// Returns the name and the zone of each message, and a function that creates it. The function takes the number of the room, and whether to fill the
    /// message with the second of two sets of values.
    /// </summary>
    public static IEnumerable<(string Name, string Zone, Func<int, bool, Frame> Message)> Messages()
    {
        // Commands of actor-component rooms begin with "I" if players send them.
        string[] toRooms = [.. WordsOf(typeof(RoomSendCommands)), .. WordsOf(typeof(AcsContract)).Where(word => word.StartsWith('I'))];
        foreach (string word in toRooms) yield return (word, RoomSignIn.ZONE, (room, isOther) => Command(room, word, Anything(isOther)));
        foreach (string type in WordsOf(typeof(Types)))
            yield return ("component " + type, RoomSignIn.ZONE,
                (room, isOther) => Command(room, AcsContract.COMPUPDATE, Anything(isOther).PutUtf("t", type)));
        foreach (string act in WordsOf(typeof(ActionCommandTypes)))
            yield return ("action " + act, RoomSignIn.ZONE,
                (room, isOther) => Command(room, RoomSendCommands.ACTION_COMMAND, Anything(isOther).PutUtf("t", act)));
        foreach (string word in WordsOf(typeof(ZoneSendCommands)))
            yield return (word, RoomSignIn.ZONE, (_, isOther) => Command(room: 0, word, Anything(isOther)));
        // The lists of the chats also contain keys. Commands begin with "C-" or "V-", except for the one with speech.
        foreach (string word in WordsOf(typeof(ChatCommands)).Where(word => word.StartsWith("C-", StringComparison.Ordinal)))
            yield return (word, ChatCommands.ZONE, (_, isOther) => Command(room: 0, word, Anything(isOther)));
        foreach (string word in WordsOf(typeof(VoiceCommands)).Where(word => word.StartsWith("V-", StringComparison.Ordinal)).Append(VoiceCommands.SPEECH))
            yield return (word, VoiceCommands.ZONE, (_, isOther) => Command(room: 0, word, Anything(isOther)));
        // None is no message, and Bye would end the connection.
        foreach (FrameKind kind in Enum.GetValues<FrameKind>().Except([FrameKind.None, FrameKind.Bye]))
            yield return (kind.ToString(), RoomSignIn.ZONE, (room, isOther) => new Frame(kind, room, Name: "", Anything(isOther)));
    }

    static Frame Command(int room, string word, KeyValues data) => new(FrameKind.Command, room, word, data);

    static IEnumerable<string> WordsOf(Type list) => list.GetFields().Where(field => field.IsLiteral && field.FieldType == typeof(string))
        .Select(field => (string)field.GetRawConstantValue()!);

    /// <summary>Creates data that fits many commands. The values are valid where possible, so that the server does as much as it can.</summary>
    static KeyValues Anything(bool isOther)
    {
        var data = new KeyValues();
        // Most values are numbers. Those of other types are replaced below.
        foreach (string key in WordsOf(typeof(RequestKeys))) data.PutInt(key, isOther ? 2 : 1);
        string eventId = isOther ? "QVTDM" : "QVBR";
        data.PutUtf(RequestKeys.EVENT_ID, eventId).PutUtf(RequestKeys.MESSAGE, "hello")
            .PutUtf(RequestKeys.PLAYER_ID, "a").PutUtf(RequestKeys.CODE, "QU1000").PutBool(RequestKeys.ACTIVE_STATUS, isOther)
            .PutUtf(ChatCommands.CHANNEL, ChatCommands.GLOBAL).PutTexts(ChatCommands.PLAYER_IDS, ["a", "b"]).PutTexts(ChatCommands.MESSAGES, ["a"])
            .PutObjects(ChatCommands.CHANNELS, new KeyValues().PutUtf(ChatCommands.CHANNEL, ChatCommands.GLOBAL))
            .PutBytes(VoiceCommands.PACKET, new byte[60]);
        // Positions in actor-component rooms, and fields of components.
        data.PutBytes("x", new byte[60]).PutBool("a", isOther).PutBool("r", true).PutBool("irs", true);
        // Components have their fields under the same key as actions. These fields belong to UpdateSettings, Active and LatencyComp.
        return data.PutObject(RequestKeys.CUSTOM_DATA, new KeyValues())
            .PutObject(RequestKeys.ACTION_DATA, new KeyValues().PutUtf("eid", eventId).PutBool("a", isOther).PutInt("l", isOther ? 2 : 1));
    }
}
