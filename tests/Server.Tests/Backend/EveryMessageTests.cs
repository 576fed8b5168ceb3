using System.Diagnostics;
using System.Reflection;
using Google.Protobuf.Reflection;
using Protocol;
using Protocol.Rooms;
using Server.Tests.Rooms;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>
/// Everything that a program can send, taken from the protocol's own lists, comes as fast as a line allows while somebody else plays.
/// </summary>
public sealed class EveryMessageTests(ITestOutputHelper output)
{
    const int kMobs = 40, kAtOnce = 4, kLooks = 7;
    const double kMostSlower = 100, kMostMegabytes = 400;
    static readonly TimeSpan sFlood = TimeSpan.FromSeconds(1);

    readonly List<Mob> mMobs = [];
    int mNext;

    [LongFact]
    public async Task No_kind_of_message_keeps_others_waiting_or_fills_the_memory()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-");
        using var server = KilledServer.Start(data.FullName);
        TestPlayer ann = await TestPlayer.RegisterAsync(server.Connect(), "ann");
        ScriptedPlayer room = await ScriptedPlayer.EnterAsync(ann.Id, server.RoomPort, server.Thumbprint, ann.Token);
        room.HostGame("QVTDM");
        await room.Until(() => room.State is not null, "in her room");
        for (int i = 0; i < kMobs; i++)
        {
            TestPlayer player = await TestPlayer.RegisterAsync(server.Channel, "mob " + i);
            mMobs.Add(new Mob(server, player, "mob " + i, i % 2 == 0 ? GameMode.QUORREL : GameMode.HIDE_N_SEEK));
        }

        List<string> faults = [];
        foreach (MethodDescriptor call in Calls()) await Try(call.FullName, "", mob => mob.FloodAsync(call, sFlood));
        foreach (var (name, zone, message) in Messages()) await Try(name, zone, mob => mob.FloodAsync(message, sFlood));
        mMobs.ForEach(mob => mob.Dispose());
        server.Kill();
        data.Delete(recursive: true);
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        async Task Try(string what, string zone, Func<Mob, Task> flood)
        {
            // The machine is shared: what slows her down every time is the message.
            string told = "";
            for (int tries = 0; tries < 3; tries++)
            {
                Mob[] mobs = [.. Enumerable.Range(0, kAtOnce).Select(_ => mMobs[mNext++ % kMobs])];
                if (zone.Length > 0) await Task.WhenAll(mobs.Select(mob => mob.EnterAsync(zone)));
                int sent = mobs.Sum(mob => mob.Sent);
                double calm = await AnswerTime();
                Task all = Task.WhenAll(mobs.Select(flood));
                double flooded = await AnswerTime();
                await all;
                sent = mobs.Sum(mob => mob.Sent) - sent;
                told = $"{what}: an answer took {calm:0} ms before and {flooded:0} ms during {sent} messages; {server.Megabytes} MB";
                output.WriteLine(told);
                if (flooded <= calm + kMostSlower && server.Megabytes <= kMostMegabytes && sent > 0) return;
            }
            faults.Add(told);
        }

        async Task<double> AnswerTime()
        {
            var times = new List<double>();
            for (int i = 0; i < kLooks; i++)
            {
                var watch = Stopwatch.StartNew();
                int heard = room.Heard.Count(word => word == RoomHandleCommands.SPECTATOR_LIST);
                room.Send(RoomSendCommands.LIST_SPECTATORS, new KeyValues());
                await room.Until(() => room.Heard.Count(word => word == RoomHandleCommands.SPECTATOR_LIST) > heard, "answered");
                await ann.RecordAsync();
                times.Add(watch.Elapsed.TotalMilliseconds);
                await Task.Delay(20);
            }
            room.Heard.Clear();
            return times.Order().ElementAt(kLooks / 2);
        }
    }

    static IEnumerable<MethodDescriptor> Calls() => typeof(Api.Player).Assembly.GetTypes()
        .Select(type => type.GetProperty("Descriptor", BindingFlags.Public | BindingFlags.Static))
        .Where(property => property?.PropertyType == typeof(FileDescriptor))
        .SelectMany(property => ((FileDescriptor)property!.GetValue(null)!).Services)
        .SelectMany(service => service.Methods);

    static IEnumerable<(string Name, string Zone, Func<int, Frame> Message)> Messages()
    {
        string[] toRooms = [.. WordsOf(typeof(RoomSendCommands)), .. WordsOf(typeof(AcsContract)).Where(word => word.StartsWith('I'))];
        foreach (string word in toRooms) yield return (word, RoomSignIn.ZONE, room => Command(room, word, Anything()));
        foreach (string type in WordsOf(typeof(Types)))
            yield return ("component " + type, RoomSignIn.ZONE, room => Command(room, AcsContract.COMPUPDATE, Anything().PutUtf("t", type)));
        foreach (string act in WordsOf(typeof(ActionCommandTypes)))
            yield return ("action " + act, RoomSignIn.ZONE, room => Command(room, RoomSendCommands.ACTION_COMMAND, Anything().PutUtf("t", act)));
        foreach (string word in WordsOf(typeof(ZoneSendCommands))) yield return (word, RoomSignIn.ZONE, _ => Command(0, word, Anything()));
        foreach (string word in WordsOf(typeof(ChatCommands)).Where(word => word.StartsWith("C-", StringComparison.Ordinal)))
            yield return (word, ChatCommands.ZONE, _ => Command(0, word, Anything()));
        foreach (string word in WordsOf(typeof(VoiceCommands)).Where(word => word.StartsWith("V-", StringComparison.Ordinal)).Append(VoiceCommands.SPEECH))
            yield return (word, VoiceCommands.ZONE, _ => Command(0, word, Anything()));
        foreach (FrameKind kind in Enum.GetValues<FrameKind>().Except([FrameKind.None, FrameKind.Bye]))
            yield return (kind.ToString(), RoomSignIn.ZONE, room => new Frame(kind, room, "", Anything()));
    }

    static Frame Command(int room, string word, KeyValues data) => new(FrameKind.Command, room, word, data);

    static IEnumerable<string> WordsOf(Type list) => list.GetFields().Where(field => field.IsLiteral && field.FieldType == typeof(string))
        .Select(field => (string)field.GetRawConstantValue()!);

    /// <summary>Under the keys of the protocol, what leads farthest: another event, a friend, a text, a list.</summary>
    static KeyValues Anything()
    {
        var data = new KeyValues();
        foreach (string key in WordsOf(typeof(RequestKeys))) data.PutInt(key, 1);
        return data.PutUtf(RequestKeys.EVENT_ID, "QVBR").PutUtf(RequestKeys.MESSAGE, "hello")
            .PutUtf(RequestKeys.PLAYER_ID, "a").PutUtf(RequestKeys.CODE, "QU1000")
            .PutUtf(ChatCommands.CHANNEL, ChatCommands.GLOBAL).PutTexts(ChatCommands.PLAYER_IDS, ["a", "b"]).PutTexts(ChatCommands.MESSAGES, ["a"])
            .PutObjects(ChatCommands.CHANNELS, new KeyValues().PutUtf(ChatCommands.CHANNEL, ChatCommands.GLOBAL))
            .PutBytes(VoiceCommands.PACKET, new byte[60]).PutBytes("x", new byte[60]).PutBool("a", true).PutBool("r", true).PutBool("irs", true)
            .PutObject(RequestKeys.CUSTOM_DATA, new KeyValues()).PutObject(RequestKeys.ACTION_DATA, new KeyValues().PutUtf("eid", "QVBR").PutBool("a", true));
    }
}
