/*
 * Runs whole fights between the arena's bots without a window, to check that a seed repeats a
 * fight exactly and that a crowded fight allocates little memory. Each test creates a TestArena
 * first, because that starts the engine. Begin then loads the scene and sets up the fight, and
 * App.Advance moves the game on by fixed steps.
 */
using System.Numerics;
using Arena;
using Engine;

namespace Tests;

public class Brawls
{
    static Brawl Begin(string map, int fighters)
    {
        Brawl? brawl = null;
        // The fighters appear in the scene's first frame, so the map and their number must be set before.
        Scenes.Loaded += _ =>
        {
            brawl = Scenes.Find<Brawl>()!;
            brawl.Map.Map = map;
            brawl.FighterCount = fighters;
        };
        Scenes.Load("sandbox");
        App.Advance(0.1f);
        return brawl!;
    }

    static void Run(int steps)
    {
        for (int i = 0; i < steps; i++) App.Advance(Clock.Step);
    }

    [Fact]
    public void Bots_beat_each_other_and_the_same_seed_repeats_the_same_fight()
    {
        // Plays one fight in an arena of its own, which is disposed before the second fight
        // starts, so both begin from seed 3.
        List<string> Fight()
        {
            using var arena = new TestArena(seed: 3);
            var brawl = Begin("PUMBLE_WAR", 8);
            var story = new List<string>();
            foreach (var fighter in brawl.Fighters) fighter.Out += (victim, by) => story.Add($"{Clock.Now:0.00} {by?.Title} beats {victim.Title}");
            Run(3000);
            foreach (var fighter in brawl.Fighters) story.Add($"{fighter.Title} {fighter.Health.Current} {fighter.Node.WorldPosition}");
            Assert.Empty(arena.Logged);
            return story;
        }

        var first = Fight();
        // The last lines tell how the eight fighters end. The others tell who beats whom.
        int defeats = first.Count - 8;
        Assert.True(defeats > 5, string.Join('\n', first));
        Assert.Equal(first, Fight());
    }

    [Fact]
    public void Sixteen_fighters_with_a_hundred_shots_on_the_largest_map_allocate_little_memory()
    {
        const int kMeasuredSteps = 1000;
        using var arena = new TestArena();
        var brawl = Begin("DELHI_BR", 16);
        var hands = brawl.Fighters.Select(f => f.Character.FindAbility<WeaponHandler>()!).ToArray();
        void Fire(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                foreach (var hand in hands)
                {
                    // Looked up again in each step, so that a weapon that has replaced another
                    // gets these settings too.
                    var gun = hand.CurrentWeapon!;
                    gun.AmmoLoaded = 99;
                    gun.BulletSpeed = 15;
                    gun.BulletLifetime = 0.8f;
                    gun.BurstLength = 1;
                    gun.TimeBetweenUses = 0.12f;
                    hand.ShootStart();
                }
                App.Advance(Clock.Step);
            }
        }

        Fire(2000);
        // Each fighter can have about 0.8 / 0.12 = 6.7 shots in the air, which makes about 107 for
        // sixteen. The first 2000 steps reach this state before the measurement.
        Assert.InRange(Scenes.FindAll<Projectile>().Length, 70, 250);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Fire(kMeasuredSteps);
        var bytesPerStep = (GC.GetAllocatedBytesForCurrentThread() - before) / kMeasuredSteps;
        Assert.True(bytesPerStep < 4000, $"{bytesPerStep} bytes a step");
    }
}
