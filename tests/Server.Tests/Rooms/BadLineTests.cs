using System.Numerics;
using Maps;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>
/// Tests which steps and hits the server accepts from players with a bad connection: a round trip of 300 ms, every twentieth packet lost, and now and
/// then nothing for 3 seconds.
/// </summary>
public sealed class BadLineTests
{
    const double kRoundTrip = 0.3, kPacketLoss = 0.05, kMatchSeconds = 180, kFrame = 1 / 60.0, kStepInterval = 0.1, kPause = 3, kPauseEvery = 40;

    /// <summary>Seconds that a fight lasts, and also that pass until the next one.</summary>
    const double kFight = 2;

    /// <summary>In a fight, 3 of 5 bullets hit.</summary>
    const int kHittingBullets = 3, kOfBullets = 5;

    public static TheoryData<string> Heroes => [.. Enumerable.Range(1, 10).Select(i => "IGS-" + i)];

    [Theory]
    [MemberData(nameof(Heroes))]
    public void An_honest_player_is_never_refused_a_shot_or_a_step_and_loses_not_one_hit_in_two_hundred(string hero)
    {
        var content = new GameContent(GameFolders.Content);
        HeroNumbers numbers = new HeroBook(content).Build(hero, 5, "");
        WeaponNumbers weapon = numbers.Weapons[0];
        MapLayout map = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "MUMBAI_MAP");
        int hits = 0, lost = 0;
        for (int seed = 0; seed < 20; seed++)
        {
            var watch = new Watch();
            var refused = new List<string>();
            var world = new RoomWorld(new TestAccounts(content), new ServerClock(machine: watch), content);
            var shots = new Shots(world.Line);
            var walker = new WalkLimit(world);
            var footing = new WalkCheck(map);
            var place = Vector2.Zero;
            int steps = 0;
            foreach (var (at, what) in Line(Play(weapon), new Random(seed)))
            {
                watch.Passed = TimeSpan.FromSeconds(at);
                DateTimeOffset now = world.Now;
                if (what == Deed.Shoots && !shots.Fires(weapon, now)) refused.Add($"shot at {at:0.00}");
                else if (what == Deed.Hits)
                {
                    hits++;
                    if (shots.Hit(weapon, weapon.Id, now) is null) lost++;
                }
                else if (what == Deed.Steps)
                {
                    // The player runs up and down a street.
                    Vector2 next = place + new Vector2(0, (steps++ / 20 % 2 == 0 ? 1 : -1) * numbers.Speed * (float)kStepInterval);
                    place = footing.Follow(walker, place, next, numbers.Speed, passesWalls: true);
                    if (place != next) refused.Add($"step at {at:0.00}");
                }
            }
            Assert.True(refused.Count == 0, $"{hero}, line {seed}: {string.Join(", ", refused.Take(10))}");
        }
        Assert.InRange(lost, 0, hits / 200);
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void What_hits_after_a_long_pause_kills_nobody_at_once(string hero)
    {
        var content = new GameContent(GameFolders.Content);
        var heroes = new HeroBook(content);
        WeaponNumbers weapon = heroes.Build(hero, 5, "").Weapons[0];
        var shots = new Shots(content.Rules.Read<LobbyRules>().Line);
        var now = DateTimeOffset.UnixEpoch;
        shots.Fires(weapon, now);
        now = now.AddSeconds(20);
        int hits = 0;
        for (int i = 0; i < 40; i++)
        {
            shots.Fires(weapon, now);
            hits += Enumerable.Range(0, weapon.BulletsAUse).Count(_ => shots.Hit(weapon, weapon.Id, now) is not null);
        }
        Assert.InRange(hits * weapon.Damage, 1, Enumerable.Range(1, 10).Min(i => heroes.Build("IGS-" + i, 5, "").Health) - 1);
    }

    [Fact]
    public void Hits_need_a_bullet_and_nobody_shoots_faster_than_the_weapon_allows()
    {
        WeaponNumbers weapon = new HeroBook(new GameContent(GameFolders.Content)).Build("IGS-1", 5, "").Weapons[0];
        LobbyRules.LineRules line = new GameContent(GameFolders.Content).Rules.Read<LobbyRules>().Line;
        var shots = new Shots(line);
        var now = DateTimeOffset.UnixEpoch;
        Assert.Null(shots.Hit(weapon, weapon.Id, now));
        Assert.True(shots.Fires(weapon, now));
        Assert.Equal(weapon.BulletsAUse, Enumerable.Range(0, 30).Count(_ => shots.Hit(weapon, weapon.Id, now) is not null));
        Assert.True(shots.Fires(weapon, now));
        Assert.Null(shots.Hit(weapon, weapon.Id, now.AddSeconds(7)));
        // For a minute, a hundred shots are reported each second.
        int fired = Enumerable.Range(0, 6000).Count(i => shots.Fires(weapon, now.AddSeconds(10 + i / 100.0)));
        Assert.InRange(fired, 60, (60 * line.Haste + line.Jitter + line.Pause) / weapon.Pace + 1);
    }

    [Fact]
    public void After_a_connection_gap_a_player_catches_up_only_for_a_short_pause_and_only_a_few_times()
    {
        const float kSpeed = 5;
        var content = new GameContent(GameFolders.Content);
        var watch = new Watch();
        var world = new RoomWorld(new TestAccounts(content), new ServerClock(machine: watch), content);
        var footing = new WalkCheck(MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "MUMBAI_MAP"));
        var walker = new WalkLimit(world);
        var line = world.Line;
        var far = new Vector2(25, 0);
        float[] ran = [.. Enumerable.Range(0, 20).Select(_ => RunAfter(20, Vector2.Zero).X)];
        Assert.Equal(kSpeed * (line.Jitter + line.Pause), ran[0], 0.01);
        Assert.Equal(kSpeed * (20 * line.Jitter + line.Match), ran.Sum(), 0.1);
        // The client always reports the far end. The player gets there, but no sooner than the hero can run.
        int steps = 0;
        for (Vector2 place = default; place != far; steps++) place = RunAfter(0.1, place);
        Assert.InRange(steps, 40, 50);

        Vector2 RunAfter(double seconds, Vector2 place)
        {
            watch.Passed += TimeSpan.FromSeconds(seconds);
            for (int i = 0; i < 10; i++) place = footing.Follow(walker, place, far, kSpeed, passesWalls: true);
            return place;
        }
    }

    enum Deed { Steps, Shoots, Hits }

    /// <summary>A clock that the test sets.</summary>
    sealed class Watch : TimeProvider
    {
        public TimeSpan Passed { get; set; }
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;
        public override long GetTimestamp() => Passed.Ticks;
        public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch + Passed;
    }

    /// <summary>
    /// Returns what a player does in a match and when: runs all the time, empties one magazine after the other, and hits as late as the bullets can.
    /// </summary>
    static IEnumerable<(double At, Deed What)> Play(WeaponNumbers weapon)
    {
        var deeds = new List<(double At, Deed What)>();
        for (double t = 0; t < kMatchSeconds; t += kStepInterval) deeds.Add((t, Deed.Steps));
        int loaded = weapon.Magazine, bullets = 0;
        for (double t = 0; t < kMatchSeconds; t += weapon.Pace + kFrame)
        {
            if (loaded < weapon.RoundsAUse)
            {
                t += weapon.ReloadAUse * weapon.Magazine / weapon.RoundsAUse;
                loaded = weapon.Magazine;
            }
            loaded -= weapon.RoundsAUse;
            deeds.Add((t, Deed.Shoots));
            if (t % (2 * kFight) > kFight) continue;
            for (int i = 0; i < weapon.BulletsAUse; i++)
                if (bullets++ % kOfBullets < kHittingBullets) deeds.Add((t + weapon.Flight, Deed.Hits));
        }
        return deeds.OrderBy(deed => deed.At);
    }

    /// <summary>Returns when each message arrives. All keep their order, so a lost packet delays everything after it until it is sent again.</summary>
    internal static IEnumerable<(double At, T What)> Line<T>(IEnumerable<(double At, T What)> sent, Random chance)
    {
        double free = 0, pause = kPauseEvery * chance.NextDouble();
        foreach (var (at, what) in sent)
        {
            double arrives = at + kRoundTrip / 2 + chance.NextDouble() * 0.03;
            for (double again = kRoundTrip + 0.2; chance.NextDouble() < kPacketLoss; again *= 2) arrives += again;
            if (at > pause + kPause) pause += kPauseEvery;
            // A pause doesn't begin while the connection is already delayed.
            else if (at > pause && free <= at + kRoundTrip) arrives = pause + kPause;
            else if (at > pause && free < pause + kPause) pause = at;
            free = Math.Max(free, arrives);
            yield return (free, what);
        }
    }
}
