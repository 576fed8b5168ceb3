using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Battle royales played with keys and mouse.</summary>
public sealed class RoyaleByHandTests
{
    /// <summary>Number of spawn points at which power-ups appear again and again: the first ones of the map. The others are for air drops.</summary>
    const int kGroundPowerUps = 11;

    const string kVictoryScreen = "BattleRoyaleVictoryScreen", kAmmoTip = "Extra shots for your weapon.";

    /// <summary>Hints about the health power-up, while it lies on the ground and once the player has it.</summary>
    const string kHealthTip = "Grab the heart to patch yourself up.", kHealthUseTip = "Press it when it hurts.";

    [LongFact] public Task A_battle_royale_alone_can_be_played_to_the_end_with_keys_and_mouse() => Play("QVBR");
    [LongFact] public Task A_battle_royale_in_squads_can_be_played_to_the_end_with_keys_and_mouse() => Play("EVT-LAMPS");

    [Fact]
    public async Task A_friend_beside_the_local_player_can_revive_them_by_key()
    {
        await using var royale = await StagedRoyale.StartAsync();
        await royale.Enter("EVT-LAMPS");
        var ann = royale.Ann;
        var bob = royale.Bob;
        var annsPlace = await ann.Where();
        var away = ann.Map.Walk.Nearest(annsPlace + new Vector2(7, 0), within: 10, reachableFrom: annsPlace)!.Value;
        await bob.WalkTo(away);
        await royale.Stage(ann, (match, her) => match.Fallen(her, by: null, PlayerHealth.Type.Storm));
        await ann.Game.Wait("AskForHelpPrompt");
        await ann.Game.Tap("AskForHelpPrompt/Help");
        await StagedRoyale.Until(bob, ann, her => (bool)her["down"]!);

        // From afar the key does nothing.
        await bob.Game.Do("key F");
        await bob.Game.Do("run 0.5");
        Assert.Contains("AskForHelpPrompt", Screens(await ann.Game.State()));

        await Until(bob, async () =>
        {
            await bob.WalkTo(await ann.Where(), within: 1.2f);
            return Screens(await bob.Game.State()).Contains("ReviveButtonPrompt");
        });
        await bob.Game.Do("key F");
        await ann.Game.WaitForState(state => !Screens(state).Contains("AskForHelpPrompt"));
        await ann.Game.Wait("SayThanksPrompt");
        await StagedRoyale.Until(ann, ann, her => !(bool)her["down"]! && (int)her["health"]! > 0);
        await bob.Game.WaitForState(state => !Screens(state).Contains("ReviveButtonPrompt"));

        // Now Ann can revive Bob from where she stands.
        await royale.Stage(bob, (match, him) => match.Fallen(him, by: null, PlayerHealth.Type.Storm));
        await ann.Game.Wait("ReviveButtonPrompt");
        await ann.Game.Do("key F");
        await StagedRoyale.Until(bob, bob, him => !(bool)him["down"]!);
        await ann.WalkTo(away);
        await ann.Game.WaitForState(state => !Screens(state).Contains("SayThanksPrompt"));

        // A spectator who leaves gets to the results, not home. Only Ann is left in the room.
        await royale.Stage(bob, (match, him) => match.TakeLife(him, by: null, PlayerHealth.Type.None));
        await Until(bob, () => new Collector(bob.Game).TapIfThere("House/Exit"));
        await bob.Game.Wait("TDMGameEndStatsScreen");
        await royale.Stage(match => Assert.Single(match.Room.Visitors));
    }

    [LongFact]
    public async Task Power_ups_are_explained_once_blink_before_they_change_and_arrive_by_air_drop()
    {
        await using var royale = await StagedRoyale.StartAsync();
        await royale.Enter("QVBR");
        var ann = royale.Ann;
        var bob = royale.Bob;
        var bobPicksUpAirDrop = PickUpFirstAirDrop(bob);
        var start = await ann.Where();
        var spawnPoint = ann.Map.Powerups.Take(kGroundPowerUps).Index().MinBy(place => Vector2.Distance(place.Item.At, start));
        // The room numbers spawn points from 1.
        int number = spawnPoint.Index + 1;
        int otherNumber = number == 1 ? 2 : 1;
        await ann.WalkTo(ann.Map.Walk.Nearest(spawnPoint.Item.At - new Vector2(3, 0), within: 10, reachableFrom: start)!.Value);
        await royale.Stage(match => match.Gifts.Offer(number, Powerup.HEALTH));
        await Until(ann, IsPowerUpShown);
        // A player who isn't hurt needs no hint about health.
        Assert.False(await Reads(ann, kHealthTip));
        await royale.Stage(ann, (match, her) =>
        {
            her.InvincibleUntil = default;
            match.Combat.Hurt(her, damage: 100, by: null, PlayerHealth.Type.None);
            // From now on nothing hurts her, and she doesn't recover by herself, unless she enters a bush later.
            her.InvincibleUntil = her.HurtAt = her.HiddenSince = DateTimeOffset.MaxValue;
            match.Gifts.Offer(number, Powerup.HEALTH);
        });
        await Until(ann, async () => await Reads(ann, kHealthTip));
        await Until(ann, async () => !await Reads(ann, kHealthTip));
        await royale.Stage(match => match.Gifts.Offer(otherNumber, Powerup.AMMO));

        // The health power-up blinks, and a grenade replaces it, since the room itself offers only grenades at this spawn point. The hint about health has
        // been read, and must not appear again when a power-up elsewhere changes.
        await Until(ann, async () =>
        {
            Assert.False(await Reads(ann, kHealthTip));
            return !await IsPowerUpShown();
        });
        await Until(ann, IsGrenadeShown);

        // The room offers the next health power-up only when Ann stands there. Otherwise, its hint might be over before the test looks.
        await ann.WalkTo(spawnPoint.Item.At);
        await royale.Stage(match => match.Gifts.Offer(number, Powerup.HEALTH));
        await Until(ann, async () => await Reads(ann, kHealthUseTip));
        await royale.Stage(match => match.Gifts.Offer(otherNumber, Powerup.HEALTH));
        await ann.Game.Do("run 1");
        Assert.False(await Reads(ann, kHealthTip));

        await bobPicksUpAirDrop;

        // A player who is eliminated can't take the power-up, so the hint has to go.
        var bobsStart = await bob.Where();
        var otherSpawnPoints = bob.Map.Powerups.Take(kGroundPowerUps).Index().Where(place => place.Index != spawnPoint.Index);
        var bobsSpawnPoint = otherSpawnPoints.MinBy(place => Vector2.Distance(place.Item.At, bobsStart));
        await bob.WalkTo(bob.Map.Walk.Nearest(bobsSpawnPoint.Item.At - new Vector2(3, 0), within: 10, reachableFrom: bobsStart)!.Value);
        await royale.Stage(match => match.Gifts.Offer(bobsSpawnPoint.Index + 1, Powerup.AMMO));
        await Until(bob, async () => await Reads(bob, kAmmoTip));
        await royale.Stage(bob, (match, him) =>
        {
            // The air drop may have been another life, so Bob may have several.
            int extraLives = him.Lives - 1;
            match.AddLife(him, -extraLives);
            match.TakeLife(him, by: null, PlayerHealth.Type.None);
        });
        await StagedRoyale.Until(bob, bob, him => (bool)him["out"]!);
        await bob.Game.Do("run 0.5");
        Assert.False(await Reads(bob, kAmmoTip));

        Task<bool> IsPowerUpShown() => IsShown("Model");
        Task<bool> IsGrenadeShown() => IsShown("Grenade");
        async Task<bool> IsShown(string node) => (await ann.Find("Gifts", $"/{node}")).Exists(gift => Vector2.Distance(gift, spawnPoint.Item.At) < 1.5f);
    }

    [LongFact]
    public async Task A_wall_hides_an_enemy_and_putting_a_super_weapon_away_returns_its_remaining_charge()
    {
        await using var royale = await StagedRoyale.StartAsync();
        await royale.Enter("QVBR");
        var ann = royale.Ann;
        var bob = royale.Bob;
        var middle = (await ann.Where() + await bob.Where()) / 2;
        var (here, behind) = AcrossAWall(ann.Map, middle);
        await Task.WhenAll(ann.WalkTo(here), bob.WalkTo(behind));
        await StagedRoyale.Until(ann, bob, him => (bool)him["hidden"]!);
        await bob.WalkTo(here, within: 2.5f);
        await StagedRoyale.Until(ann, bob, him => !(bool)him["hidden"]!);

        await royale.Stage(ann, (match, her) =>
        {
            // The hero of a new player has no super weapon yet.
            her.Hero = match.Room.World.Heroes.Build(her.Hero.BaseId, level: 5, her.Hero.SkinId);
            const string superWeaponId = "1";
            match.State.Set(her.Actor, Types.WEAPON, her.Hero.SuperWeapon.ToComponent(), superWeaponId);
            match.State.Set(her.Actor, Types.AMMO, new Ammo(current: 0, max: 0), superWeaponId);
            match.Combat.Charge(her, her.Hero.Gun.RequiredPower);
        });
        await StagedRoyale.Until(ann, ann, her => (float?)her["charge"] >= 1);
        await ann.Game.Do("key Q");
        await StagedRoyale.Until(ann, ann, her => (int?)her["weapon"] == 1 && (float?)her["charge"] == 0);
        await ann.Game.Do("run 1");
        // Ann shoots away from Bob.
        await ann.Aim(here - await bob.Where(), "down");
        await ann.Aim(here - await bob.Where(), "up");
        await ann.Game.Do("run 1");
        await ann.Game.Do("key Q");
        await StagedRoyale.Until(ann, ann, her => (int?)her["weapon"] == 0 && (float?)her["charge"] is > 0 and < 1);
    }

    static async Task Play(string eventId)
    {
        await using var game = await PlayedGame.StartAsync(speed: 2);
        await game.Wait("Home_Screen", 120);
        await game.Do($"match {eventId}");
        var player = await Survivor.InMatch(game);
        var end = await player.PlayUntil(kVictoryScreen);
        var survivors = end["players"]!.AsArray().Append(end["me"]).Where(other => (bool?)other!["out"] != true);
        Assert.Single(survivors.DistinctBy(other => (string?)other!["squad"]));
    }

    /// <summary>Waits until the first air drop, which the room sends by itself, is in the sky, and picks it up where it lands.</summary>
    static async Task PickUpFirstAirDrop(Survivor player)
    {
        var places = player.Map.Powerups.Skip(kGroundPowerUps).Select(place => place.At).ToList();
        Vector2 place = default;
        await Until(player, async () =>
        {
            foreach (var gift in await player.Find("Gifts", "/Look"))
            {
                int index = places.FindIndex(at => IsAbove(gift, at));
                if (index < 0) continue;
                place = places[index];
                return true;
            }
            return false;
        }, "an air drop");
        var besidePlace = player.Map.Walk.Nearest(place - new Vector2(3, 0), within: 10)!.Value;
        await player.WalkTo(besidePlace);
        await player.WalkTo(place);
        await Until(player, async () => !(await player.Find("Gifts", "/RoyaleGift")).Exists(gift => Vector2.Distance(place, gift) < 0.1f));

        // Air drops fall from a height of 12 units.
        static bool IsAbove(Vector2 gift, Vector2 place) => MathF.Abs(gift.X - place.X) < 0.01f && gift.Y - place.Y is > 1 and <= 12;
    }

    /// <summary>Finds two places that players can walk to and that have a wall between them.</summary>
    static (Vector2 Here, Vector2 Behind) AcrossAWall(Maps.MapLayout map, Vector2 near)
    {
        var chance = new Random(1);
        Vector2[] around = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];
        while (true)
        {
            var here = near + new Vector2(chance.Next(-30, 30), chance.Next(-30, 30));
            var behind = here + new Vector2(12, 0);
            if (!map.Obstacles.IsFree(here, clearance: 1) || !map.Obstacles.IsFree(behind, clearance: 1)) continue;
            // Players stop near the two places, not exactly there.
            if (around.Any(off => map.Obstacles.CanSee(here + off, behind + off))) continue;
            if (IsWay(here, behind) && IsWay(map.Spawns["SpawnPos_BR"][0], here)) return (here, behind);
        }

        bool IsWay(Vector2 from, Vector2 to) => map.Walk.Find(from, to, []) == Maps.PathKind.Complete;
    }

    static async Task Until(Survivor player, Func<Task<bool>> test, [CallerArgumentExpression(nameof(test))] string what = "")
    {
        const int maxLooks = 1500; // 75 seconds of the game
        for (int look = 0; ; look++)
        {
            bool isSo = await test();
            if (isSo) return;
            if (look == maxLooks) throw player.Game.NeverHappened(what, await player.Game.State());
            await player.Game.Do("run 0.05");
        }
    }

    static async Task<bool> Reads(Survivor player, string text) =>
        (await player.Game.Do("texts"))["texts"]!.AsArray().Any(shown => (string?)shown!["text"] == text);

    static List<string?> Screens(JsonObject state) => [.. state["screens"]!.AsArray().Select(screen => (string?)screen)];
}
