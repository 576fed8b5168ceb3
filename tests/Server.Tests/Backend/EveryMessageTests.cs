using System.Diagnostics;
using Google.Protobuf.Reflection;
using Protocol;
using Protocol.Rooms;
using Server.Tests.Rooms;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>Floods the server with one kind of message after another, while another player measures how fast it answers.</summary>
[Collection(nameof(MeasuredAlone))]
public sealed class EveryMessageTests(ITestOutputHelper output)
{
    const int kMobs = 40, kMobsAtOnce = 4, kSamples = 7;
    const double kMaxExtraMilliseconds = 100, kMaxMegabytes = 400;

    /// <summary>Most messages per second that a roommate may receive, including those that a match always sends.</summary>
    const double kMaxHeardPerSecond = 100;
    static readonly TimeSpan sFlood = TimeSpan.FromSeconds(1);

    /// <summary>The clients that send the floods. They take turns, since the server makes a player wait after each flood.</summary>
    readonly List<Mob> mMobs = [];

    /// <summary>Players who visit the rooms of those who send the flood, one for each room.</summary>
    readonly List<ScriptedPlayer> mGuests = [];
    int mNextMob;

    [LongFact]
    public async Task A_flood_of_any_message_neither_delays_other_players_nor_fills_the_memory()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-");
        using var server = ServerProcess.Start(data.FullName);
        TestPlayer ann = await TestPlayer.RegisterAsync(server.Connect(), "ann");
        ScriptedPlayer annInRoom = await ScriptedPlayer.EnterAsync(ann.Id, server.RoomPort, server.Thumbprint, ann.Token);
        annInRoom.HostGame(eventId: "QVTDM");
        await annInRoom.Until(() => annInRoom.State is not null, "in her room");
        for (int i = 0; i < kMobs; i++)
        {
            TestPlayer player = await TestPlayer.RegisterAsync(server.Channel, "mob " + i);
            // The two modes are played in different kinds of rooms.
            mMobs.Add(new Mob(server, player, "mob " + i, i % 2 == 0 ? GameMode.QUORREL : GameMode.HIDE_N_SEEK));
        }
        for (int i = 0; i < kMobsAtOnce; i++)
        {
            TestPlayer guest = await TestPlayer.RegisterAsync(server.Channel, "guest " + i);
            mGuests.Add(await ScriptedPlayer.EnterAsync(guest.Id, server.RoomPort, server.Thumbprint, guest.Token));
        }

        List<string> faults = [];
        // Calls go to the account services, for which a client needn't enter a zone.
        foreach (MethodDescriptor call in EveryMessage.Calls()) await Try(call.FullName, zone: "", mob => mob.FloodAsync(call, sFlood));
        foreach (var (name, zone, message) in EveryMessage.Messages()) await Try(name, zone, mob => mob.FloodAsync(message, sFlood));
        mMobs.ForEach(mob => mob.Dispose());
        server.Kill();
        data.Delete(recursive: true);
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        async Task Try(string what, string zone, Func<Mob, Task> flood)
        {
            // The machine is shared, so a message is at fault only if it does harm three times in a row.
            string report = "";
            for (int tries = 0; tries < 3; tries++)
            {
                Mob[] mobs = [.. Enumerable.Range(mNextMob, kMobsAtOnce).Select(number => mMobs[number % kMobs])];
                mNextMob += kMobsAtOnce;
                if (zone.Length > 0) await Task.WhenAll(mobs.Select(mob => mob.EnterAsync(zone)));
                // Only in this zone do the clients have rooms that can be visited.
                if (zone == RoomSignIn.ZONE) await Task.WhenAll(mobs.Zip(mGuests, VisitAsync));
                int sentBefore = mobs.Sum(mob => mob.Sent);
                double calm = await AnswerTime();
                mGuests.ForEach(ClearMessages);
                var watch = Stopwatch.StartNew();
                Task flooding = Task.WhenAll(mobs.Select(flood));
                double flooded = await AnswerTime();
                await flooding;
                mGuests.ForEach(guest => guest.Listen());
                double heardPerSecond = mGuests.Max(guest => guest.Heard.Count) / watch.Elapsed.TotalSeconds;
                int sent = mobs.Sum(mob => mob.Sent) - sentBefore;
                report = $"{what}: an answer took {calm:0} ms before and {flooded:0} ms during {sent} messages, "
                    + $"of which a roommate heard {heardPerSecond:0} a second; {server.Megabytes} MB";
                output.WriteLine(report);
                bool isHarmless = flooded <= calm + kMaxExtraMilliseconds && server.Megabytes <= kMaxMegabytes && heardPerSecond <= kMaxHeardPerSecond;
                // If nothing was sent, there was no flood.
                if (isHarmless && sent > 0) return;
            }
            faults.Add(report);
        }

        // Returns how long a request to the room and then one to the account services take together: the median of several times, in milliseconds.
        async Task<double> AnswerTime()
        {
            var times = new List<double>();
            for (int i = 0; i < kSamples; i++)
            {
                var watch = Stopwatch.StartNew();
                int heard = annInRoom.Heard.Count(word => word == RoomHandleCommands.SPECTATOR_LIST);
                annInRoom.Send(RoomSendCommands.LIST_SPECTATORS, new KeyValues());
                await annInRoom.Until(() => annInRoom.Heard.Count(word => word == RoomHandleCommands.SPECTATOR_LIST) > heard, "answered");
                await ann.RecordAsync();
                times.Add(watch.Elapsed.TotalMilliseconds);
                await Task.Delay(20);
            }
            annInRoom.Heard.Clear();
            return times.Order().ElementAt(kSamples / 2);
        }
    }

    /// <summary>Lets a guest try to join the host's room, and waits until the server has let the guest in or turned them away.</summary>
    static async Task VisitAsync(Mob host, ScriptedPlayer guest)
    {
        ClearMessages(guest);
        int turnedAway = guest.TurnedAway;
        guest.Join(host.Code!);
        await guest.Until(() => guest.TurnedAway > turnedAway || HasEntered(), "answered");

        bool HasEntered() => guest.Heard.Exists(word => word is RoomHandleCommands.GAME_ENTERED or AcsContract.GAMEENTERED);
    }

    static void ClearMessages(ScriptedPlayer guest)
    {
        guest.Listen();
        guest.Heard.Clear();
    }
}
