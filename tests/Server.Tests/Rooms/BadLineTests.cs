using System.Numerics;
using Maps;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Tests which steps, shots and hits the server accepts from players with a bad connection.</summary>
public sealed class BadLineTests
{
    /// <summary>Share of the packets that are lost.</summary>
    const double kPacketLoss = 0.05;

    /// <summary>Times in seconds. The connection delivers nothing during a pause.</summary>
    const double kRoundTrip = 0.3, kMatchSeconds = 180, kFrame = 1 / 60.0, kStepInterval = 0.1, kPause = 3, kPauseEvery = 40;

    /// <summary>Greatest random delay of a message in seconds, in addition to half the round trip. Lost packets and pauses delay it further.</summary>
    const double kMaxJitter = 0.03;

    /// <summary>Seconds that a client waits longer than the round trip before it sends a lost packet again.</summary>
    const double kResendMargin = 0.2;

    /// <summary>Length of each fight, and of each pause between two fights, in seconds.</summary>
    const double kFight = 2;

    /// <summary>In a fight, 3 of 5 bullets hit.</summary>
    const int kHittingBullets = 3, kOfBullets = 5;

    public static TheoryData<string> Heroes => [.. Enumerable.Range(1, 10).Select(i => "IGS-" + i)];

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_bad_connection_costs_no_shot_or_step_and_at_most_one_hit_in_two_hundred(string hero)
    {
        var content = new GameContent(GameFolders.Content);
        HeroNumbers numbers = new HeroBook(content).Build(hero, level: 5, skin: "");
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
            foreach (var (at, what) in Deliver(Play(weapon), new Random(seed)))
            {
                watch.Passed = TimeSpan.FromSeconds(at);
                DateTimeOffset now = world.Now;
                switch (what)
                {
                    case Deed.Shoots:
                        bool isAccepted = shots.TryFire(weapon, now);
                        if (!isAccepted) refused.Add($"shot at {at:0.00}");
                        break;
                    case Deed.Hits:
                        hits++;
                        if (shots.UseUpBullet(weapon, weapon.Id, now) is null) lost++;
                        break;
                    case Deed.Steps:
                        // The player runs up and down a street. Only the speed is tested, so walls don't matter.
                        bool runsUp = steps / 20 % 2 == 0;
                        float length = numbers.Speed * (float)kStepInterval;
                        Vector2 next = place + new Vector2(0, runsUp ? length : -length);
                        place = footing.Follow(walker, place, next, numbers.Speed, passesWalls: true);
                        if (place != next) refused.Add($"step at {at:0.00}");
                        steps++;
                        break;
                }
            }
            Assert.True(refused.Count == 0, $"{hero}, line {seed}: {string.Join(", ", refused.Take(10))}");
        }
        Assert.InRange(lost, 0, hits / 200);
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void Hits_reported_all_at_once_after_a_long_pause_do_not_kill_a_healthy_player(string hero)
    {
        var content = new GameContent(GameFolders.Content);
        var heroes = new HeroBook(content);
        WeaponNumbers weapon = heroes.Build(hero, level: 5, skin: "").Weapons[0];
        var shots = new Shots(content.Rules.Read<LobbyRules>().Line);
        var now = DateTimeOffset.UnixEpoch;
        shots.TryFire(weapon, now);
        // After a pause of 20 seconds, 40 shots and all their hits arrive at once.
        now = now.AddSeconds(20);
        int hits = 0;
        for (int i = 0; i < 40; i++)
        {
            shots.TryFire(weapon, now);
            hits += ReportHits(shots, weapon, weapon.BulletsAUse, now);
        }
        int leastHealth = Enumerable.Range(1, 10).Min(i => heroes.Build("IGS-" + i, level: 5, skin: "").Health);
        Assert.InRange(hits * weapon.Damage, 1, leastHealth - 1);
    }

    /// <summary>Reports hits of several bullets at once. Returns how many of them the server accepts.</summary>
    static int ReportHits(Shots shots, WeaponNumbers weapon, int bullets, DateTimeOffset now)
    {
        int accepted = 0;
        for (int bullet = 0; bullet < bullets; bullet++)
            if (shots.UseUpBullet(weapon, weapon.Id, now) is not null) accepted++;
        return accepted;
    }

    [Fact]
    public void Hits_need_a_bullet_and_nobody_shoots_faster_than_the_weapon_allows()
    {
        WeaponNumbers weapon = new HeroBook(new GameContent(GameFolders.Content)).Build("IGS-1", level: 5, skin: "").Weapons[0];
        LobbyRules.LineRules line = new GameContent(GameFolders.Content).Rules.Read<LobbyRules>().Line;
        var shots = new Shots(line);
        var now = DateTimeOffset.UnixEpoch;
        Assert.Null(shots.UseUpBullet(weapon, weapon.Id, now));
        Assert.True(shots.TryFire(weapon, now));
        Assert.Equal(weapon.BulletsAUse, ReportHits(shots, weapon, bullets: 30, now));
        Assert.True(shots.TryFire(weapon, now));
        // Seven seconds after the shot, a hit no longer counts, however bad the connection is.
        Assert.Null(shots.UseUpBullet(weapon, weapon.Id, now.AddSeconds(7)));
        // For a minute, a hundred shots are reported each second.
        int fired = 0;
        for (int i = 0; i < 6000; i++)
            if (shots.TryFire(weapon, now.AddSeconds(10 + i / 100.0))) fired++;
        double allowedSeconds = 60 * line.Haste + line.Jitter + line.Pause;
        Assert.InRange(fired, 60, allowedSeconds / weapon.Interval + 1);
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
        float[] distances = new float[20];
        for (int gap = 0; gap < distances.Length; gap++) distances[gap] = RunAfter(seconds: 20, Vector2.Zero).X;
        // After each gap, a player can catch up for line.Jitter seconds, and for up to line.Pause more. In the whole match, these additional seconds are
        // limited to line.Match.
        Assert.Equal(kSpeed * (line.Jitter + line.Pause), distances[0], 0.01);
        Assert.Equal(kSpeed * (distances.Length * line.Jitter + line.Match), distances.Sum(), 0.1);
        // The client always reports the far end. The player gets there, but no sooner than the hero can run.
        Vector2 reached = default;
        int steps = 0;
        while (reached != far)
        {
            reached = RunAfter(seconds: 0.1, reached);
            steps++;
        }
        // The way takes 50 steps of 0.1 seconds, or fewer, since a client's clock may run a little fast.
        Assert.InRange(steps, 40, 50);

        // Reports the far end several times after a gap, and returns where the server lets the player get.
        Vector2 RunAfter(double seconds, Vector2 from)
        {
            watch.Passed += TimeSpan.FromSeconds(seconds);
            Vector2 place = from;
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
    /// Returns what a player does in a match, and when. The player runs all the time and empties one magazine after the other. Each hit is reported at
    /// the end of the bullet's flight.
    /// </summary>
    static IEnumerable<(double At, Deed What)> Play(WeaponNumbers weapon)
    {
        var deeds = new List<(double At, Deed What)>();
        for (double t = 0; t < kMatchSeconds; t += kStepInterval) deeds.Add((t, Deed.Steps));
        int loaded = weapon.Magazine, bullets = 0;
        double time = 0;
        while (time < kMatchSeconds)
        {
            if (loaded < weapon.RoundsAUse)
            {
                double reloadOfMagazine = weapon.ReloadAUse * weapon.Magazine / weapon.RoundsAUse;
                time += reloadOfMagazine;
                loaded = weapon.Magazine;
            }
            loaded -= weapon.RoundsAUse;
            deeds.Add((time, Deed.Shoots));
            bool isFighting = time % (2 * kFight) <= kFight;
            int aimedBullets = isFighting ? weapon.BulletsAUse : 0;
            for (int i = 0; i < aimedBullets; i++)
            {
                bool hits = bullets % kOfBullets < kHittingBullets;
                if (hits) deeds.Add((time + weapon.Flight, Deed.Hits));
                bullets++;
            }
            time += weapon.Interval + kFrame;
        }
        return deeds.OrderBy(deed => deed.At);
    }

    /// <summary>Returns when each message arrives. Messages stay in order, so a lost packet delays all later ones until it has been sent again.</summary>
    internal static IEnumerable<(double At, T What)> Deliver<T>(IEnumerable<(double At, T What)> sent, Random chance)
    {
        double lastArrival = 0, pauseBegin = kPauseEvery * chance.NextDouble();
        foreach (var (at, what) in sent)
        {
            double arrival = at + kRoundTrip / 2 + chance.NextDouble() * kMaxJitter;
            // The time until a lost packet is sent again doubles with each loss.
            double resendDelay = kRoundTrip + kResendMargin;
            while (chance.NextDouble() < kPacketLoss)
            {
                arrival += resendDelay;
                resendDelay *= 2;
            }
            double pauseEnd = pauseBegin + kPause;
            bool isInPause = at > pauseBegin && at <= pauseEnd;
            if (at > pauseEnd) pauseBegin += kPauseEvery;
            if (isInPause)
            {
                // An earlier message that arrives more than a round trip from now is waiting for a lost packet or for the end of the pause.
                bool areEarlierLate = lastArrival > at + kRoundTrip;
                bool isPacketLost = areEarlierLate && lastArrival < pauseEnd;
                if (!areEarlierLate) arrival = pauseEnd;
                // The pause begins only when the lost packet has arrived, so each message until then puts the pause off.
                if (isPacketLost) pauseBegin = at;
            }
            lastArrival = Math.Max(lastArrival, arrival);
            yield return (lastArrival, what);
        }
    }
}
