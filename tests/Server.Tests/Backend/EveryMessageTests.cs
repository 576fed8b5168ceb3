using System.Diagnostics;
using Google.Protobuf.Reflection;
using Protocol;
using Protocol.Rooms;
using Server.Tests.Rooms;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>
/// Everything that a program can send, taken from the protocol's own lists, comes as fast as a line allows while somebody else plays.
/// </summary>
[Collection(nameof(MeasuredAlone))]
public sealed class EveryMessageTests(ITestOutputHelper output)
{
    const int kMobs = 40, kAtOnce = 4, kLooks = 7;
    const double kMostSlower = 100, kMostMegabytes = 400;

    /// <summary>In a second, with all that a match tells by itself.</summary>
    const double kMostHeard = 100;
    static readonly TimeSpan sFlood = TimeSpan.FromSeconds(1);

    readonly List<Mob> mMobs = [];

    /// <summary>Each sits in the room of one who sends.</summary>
    readonly List<ScriptedPlayer> mGuests = [];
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
        for (int i = 0; i < kAtOnce; i++)
        {
            TestPlayer guest = await TestPlayer.RegisterAsync(server.Channel, "guest " + i);
            mGuests.Add(await ScriptedPlayer.EnterAsync(guest.Id, server.RoomPort, server.Thumbprint, guest.Token));
        }

        List<string> faults = [];
        foreach (MethodDescriptor call in EveryMessage.Calls()) await Try(call.FullName, "", mob => mob.FloodAsync(call, sFlood));
        foreach (var (name, zone, message) in EveryMessage.Messages()) await Try(name, zone, mob => mob.FloodAsync(message, sFlood));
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
                if (zone == RoomSignIn.ZONE) await Task.WhenAll(mobs.Zip(mGuests, VisitAsync));
                int sent = mobs.Sum(mob => mob.Sent);
                double calm = await AnswerTime();
                mGuests.ForEach(Forget);
                var watch = Stopwatch.StartNew();
                Task all = Task.WhenAll(mobs.Select(flood));
                double flooded = await AnswerTime();
                await all;
                mGuests.ForEach(guest => guest.Listen());
                double heard = mGuests.Max(guest => guest.Heard.Count) / watch.Elapsed.TotalSeconds;
                sent = mobs.Sum(mob => mob.Sent) - sent;
                told = $"{what}: an answer took {calm:0} ms before and {flooded:0} ms during {sent} messages, "
                    + $"of which a roommate heard {heard:0} a second; {server.Megabytes} MB";
                output.WriteLine(told);
                if (flooded <= calm + kMostSlower && server.Megabytes <= kMostMegabytes && heard <= kMostHeard && sent > 0) return;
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

    /// <summary>Where the match has begun he watches.</summary>
    static async Task VisitAsync(Mob host, ScriptedPlayer guest)
    {
        Forget(guest);
        int turnedAway = guest.TurnedAway;
        guest.Join(host.Code!);
        await guest.Until(() => guest.TurnedAway > turnedAway || guest.Heard.Exists(word => word is RoomHandleCommands.GAME_ENTERED or AcsContract.GAMEENTERED),
            "answered");
    }

    static void Forget(ScriptedPlayer guest)
    {
        guest.Listen();
        guest.Heard.Clear();
    }
}
