using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;

namespace Play;

/// <summary>Tests what hiders and devils can do by key. The test changes the match on the server, so that hiding places, vents and victims are near.</summary>
public sealed class RoleKeyTests
{
    const float kSpeed = 3;

    /// <summary>A pet whose power shields a hider from the devils, and lets a devil kill without a pause.</summary>
    const string kPet = "IGP-002";

    /// <summary>The sabotage that makes the mansion dark.</summary>
    const string kLightsOut = "S3";

    [Fact]
    public async Task Hiders_and_devils_can_do_everything_by_key()
    {
        await using var server = await TestServer.StartAsync(speed: kSpeed);
        await using var game = await PlayedGame.StartAsync(kSpeed, options: $"--server localhost:{server.Port}:{server.RoomPort}");
        var player = new Collector(game);
        await game.Wait("Home_Screen", 120);
        await Enter("HIDE_N_SEEK");
        // The time stands still until the player is hidden. Otherwise somebody else might take the hiding place first.
        server.HoldTime();
        await Stage<HideMatch>((match, me) =>
        {
            if (me.IsDevil) match.Pumbles.First().TakeRoleOf(me);
            me.Timers.Clear(); // ends the cooldowns
            WearPet(match, me);
            Put(match, me, match.Places.All.First(place => place.Occupant is null).Exit);
        });
        await game.Do("run 1");
        await Press<HideMatch>("HIDE", "E", (match, me) => match.Places.Of(me) is not null);
        server.LetTimePass();
        await game.Do("run 2");
        // The same button and key lead out of the hiding place.
        await Press<HideMatch>("HIDE", "E", (match, me) => match.Places.Of(me) is null);
        // This key uses the pet's power, but not before the devils begin to seek.
        await game.Do("key Space");
        await game.Do("run 0.5");
        bool isWasted = false;
        await Stage<HideMatch>((match, me) => isWasted = match.SecondsSought < 0 && HasUsedPet(match, me));
        Assert.False(isWasted, "nobody is caught while the devils still count");
        await player.Until(async () =>
        {
            await game.Do("key Space");
            await game.Do("run 0.5");
            bool isPetUsed = false;
            await Stage<HideMatch>((match, me) => isPetUsed = match.SecondsSought > 0 && HasUsedPet(match, me));
            return isPetUsed;
        });

        await game.Do("key Escape");
        await game.Do("run 1");
        await player.Press("Stage/Leave");
        await player.Press("Negative"); // confirms that the player leaves
        await game.Wait("Home_Screen");
        await Enter("MURDER_MYSTERY");
        // With the time running, the other devil might break something first, or the victim might run away or be found by somebody else.
        server.HoldTime();
        await Stage<MysteryMatch>((match, me) =>
        {
            if (!me.IsDevil) me.TakeRoleOf(match.Devils.First());
            WearPet(match, me);
            me.Timers.Clear(); // ends the cooldowns
            match.Room.Timers.Stop(TimerType.SABOTAGE_COOLDOWN);
            match.Room.TellWhole();
        });
        await game.Do("run 1");
        // The power of a pet isn't among the actions that the game reports as offered.
        await Press<MysteryMatch>(offer: "", "Space", HasUsedPet);

        await game.Do("key F");
        await game.Wait("SabotageTaskMap");
        await game.Do("run 1");
        // The button must break what its label says.
        await player.TapThat("SabotageButton", "Name", "LIGHTS OUT");
        await Until<MysteryMatch>((match, _) => match.Sabotages.Active == kLightsOut);

        await Stage<MysteryMatch>((match, me) => Put(match, me, match.Map.Vents[0].At));
        await Press<MysteryMatch>("VENT", "E", (_, me) => me.IsInVent);
        await game.Do("run 2");
        await Press<MysteryMatch>("VENT", "E", (_, me) => !me.IsInVent);

        string victim = "";
        await Stage<MysteryMatch>((match, me) =>
        {
            Suspect next = match.Pumbles.First();
            Put(match, next, me.Place + Vector2.UnitX);
            victim = next.Id;
        });
        await Press<MysteryMatch>("KILL", "Q", (match, me) => me.Kills == 1 && !match.Find(victim)!.IsPlaying);
        await Press<MysteryMatch>("REPORT", "R", (match, _) => match.Meeting.IsOn);

        async Task Enter(string mode)
        {
            await game.Do($"match {mode}");
            await game.WaitForState(state =>
                (string?)state["room"]?["status"] == "IN_PROGRESS" && state["match"] is not null && state["screens"] is JsonArray { Count: 0 });
        }

        Task Stage<T>(Action<T, Suspect> act) where T : DeductionMatch => server.VisitRooms(room =>
        {
            if (room is ClassicRoom { Match: T match }) act(match, match.Suspects.Single(suspect => !suspect.IsBot));
        });

        static void WearPet(DeductionMatch match, Suspect me)
        {
            var worn = new Dictionary<string, string>(me.Seat.Account.Equipped) { [Protocol.Rooms.Classic.Avatar.PET_SLOT] = kPet };
            me.Seat.Account = me.Seat.Account with { Equipped = worn };
            // A match checks which pets are equipped only when it begins.
            match.Pets.Begin();
        }

        static bool HasUsedPet(DeductionMatch match, Suspect me) =>
            match.Pets.IsActive(me) || me.Timers.Left(TimerType.PET_POWER_COOLDOWN_TIMER, match.Now) > 0;

        static void Put(DeductionMatch match, Suspect who, Vector2 place)
        {
            match.Put(who, place);
            match.Room.TellWhole();
        }

        // Presses the key once the game offers its action, and waits for the effect.
        async Task Press<T>(string offer, string key, Func<T, Suspect, bool> happens, [CallerArgumentExpression(nameof(happens))] string what = "")
            where T : DeductionMatch
        {
            await game.WaitForState(state => ((string?)state["match"]?["offers"])?.Contains(offer) == true);
            await game.Do($"key {key}");
            await Until(happens, $"{key}, so that {what}");
        }

        async Task Until<T>(Func<T, Suspect, bool> happens, [CallerArgumentExpression(nameof(happens))] string what = "") where T : DeductionMatch
        {
            bool isSo = false;
            for (int look = 0; !isSo; look++)
            {
                if (look == 100) throw game.NeverHappened(what, await game.State());
                await game.Do("run 0.25");
                await Stage<T>((match, me) => isSo = happens(match, me));
            }
        }
    }
}
