using System.Numerics;
using System.Reflection;
using System.Text.RegularExpressions;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Records how each step of a fight changes the room, and the results at the end. Characters do only what the test says.</summary>
public sealed partial class FightJournalTests
{
    static readonly Dictionary<string, string> sTypes = NamesIn(typeof(Types)), sGifts = NamesIn(typeof(Powerup));

    StagedFight mStaged = null!;
    Journal mJournal = null!;

    /// <summary>Another visitor of the room, who receives shots and grenades.</summary>
    VisitorRecorder? mOther;
    readonly List<string> mSeenShots = [];
    Fighter[] mWatched = [];

    ShooterMatch Match => mStaged.Match;

    [Fact]
    public void Two_teams_fight_to_the_end_of_their_time()
    {
        Begin("teams", "QVTDM");
        Fighter ann = mWatched[0], mate = mWatched[1], cat = mWatched[2];
        for (int time = 1; time <= 2; time++)
        {
            See("her mate hits the foe", () => Hurt(cat, mate, 100));
            Pass(7);
            See("hits him again", () => Hurt(cat, mate, 100));
            See("the foe puts on a shield", () => Use(cat, Powerup.SHIELD));
            See("Ann knocks him out", () => Hurt(cat, ann, 5000));
            See("he is back", () => mStaged.Until(() => !cat.IsDead));
            See("he knocks her out alone", () => Hurt(ann, cat, 5000));
            See("she is back", () => mStaged.Until(() => !ann.IsDead));
            Pass(3);
        }
        See("her super weapon is charged", () => Match.Combat.Charge(ann, 999));
        foreach (int slot in (int[])[1, 0, 1]) See($"takes weapon {slot}", () => Match.Combat.TakeWeapon(ann, slot));
        See("shoots", () => Match.Combat.Fire(ann, ann.Occupant, new WeaponAnimation().ToSFS().PutInt("ty", 1)));
        See("takes the first one again", () => Match.Combat.TakeWeapon(ann, 0));
        See("is hit and hides in a bush", () =>
        {
            Hurt(ann, cat, 300);
            StagedFight.Put(ann, Match.Map.Bushes[0].Area.Middle);
            Match.Combat.Hide(ann, true);
        });
        Pass(3);
        See("throws a grenade", () =>
        {
            Use(ann, Powerup.GRENADE);
            TakeOut(ann, Powerup.GRENADE, cat);
        });
        mJournal.Note("runs barefoot, and then in quick shoes", [Pace(ann, after: 8), Pace(ann, after: 0, () => Use(ann, Powerup.SPEED))]);
        See("golden gifts have grown", () => mStaged.Until(() => Match.SecondsFought > 76, within: 100));
        See("the time is up", () => mStaged.Until(() => Match.HasEnded, within: 200));
        Finish();
    }

    /// <summary>
    /// Some events have numbers of their own. Nobody does anything, and all fighters are healed until the storm has closed in on a single point.
    /// </summary>
    [Fact]
    public void Each_event_is_played_by_its_own_rules()
    {
        var journal = new Journal("events", () => []);
        foreach (var (eventId, people) in new[] { ("QVTDM", 8), ("QVTDM_2V2", 4), ("TDMRB", 8), ("QVBR", 12), ("EVT-LAMPS", 16) })
        {
            mStaged = new StagedFight(eventId, people);
            mOther = null;
            List<string> facts = [.. Look().Select(fact => $"{fact.Item1} {fact.Item2}".TrimEnd())];
            HashSet<string> seen = [];
            mStaged.Until(() =>
            {
                StormComp? storm = mStaged.Room.Game.FindOne<StormComp>(Types.STORM);
                if (storm is not { StartingRadius: < 1 })
                    foreach (Fighter fighter in Match.Fighters) fighter.Health = fighter.MaxHealth;
                if (storm is not null) Tell(FormattableString.Invariant($"a circle of {storm.StartingRadius:0} hurts {storm.Damage} a second"));
                foreach (Actor gift in Match.State.All(Types.SPAWNER).Where(gift => gift.FindOne<AirDrop>(Types.AIR_DROP) is not null))
                    Tell($"{gift.Id} falls from the sky");
                return Match.HasEnded;
            }, within: 600);
            Tell("it is over");
            journal.Note(eventId, facts);

            void Tell(string what)
            {
                if (seen.Add(what)) facts.Add($"after {Match.SecondsFought:0} seconds {what}");
            }
        }
        journal.Close();
    }

    [Fact]
    public void A_royale_is_fought_until_one_is_left()
    {
        Begin("royale", "QVBR");
        Fighter ann = mWatched[0], cat = mWatched[1], dan = mWatched[2];
        See("a minute later something falls from the sky", () => mStaged.Until(() => Match.SecondsFought > 61, within: 100));
        See("Cat finds another life", () => Use(cat, Powerup.EXTRA_LIFE));
        See("Cat puts on a shield", () => Use(cat, Powerup.SHIELD));
        See("Ann knocks her out", () => Hurt(cat, ann, 5000));
        See("she is back", () => mStaged.Until(() => !cat.IsDead));
        Pass(3);
        int best = Match.Map.Lootboxes.Index().MaxBy(box => box.Item.Tier).Index;
        See("Cat opens a golden chest", () =>
        {
            StagedFight.Put(cat, Match.Map.Lootboxes[best].At);
            Match.ReceiveAction(cat.Occupant, cat.Occupant, ActionCommandTypes.OPEN_LOOT_BOX, new KeyValues().PutUtf("id", $"{best + 1}"));
        });
        See("Dan is out", () => Hurt(dan, ann, 5000));
        Pass(10);
        See("Cat is out", () => Hurt(cat, ann, 5000));
        Pass(10);
        See("all others fall", () =>
        {
            foreach (Fighter other in Match.Fighters.Except(mWatched).ToList()) Hurt(other, ann, 5000);
        });
        Finish();
    }

    [Fact]
    public void Squads_help_their_fallen_up_or_lose_them()
    {
        Begin("squads", "EVT-LAMPS");
        Fighter ann = mWatched[0], mate = mWatched[1], foe = mWatched[2];
        for (int time = 1; time <= 2; time++)
        {
            See("Ann is down", () => Hurt(ann, foe, 5000));
            See("her mate bends down to her", () =>
            {
                StagedFight.Put(mate, ann.Position);
                Match.ReceiveAction(mate.Occupant, mate.Occupant, ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", ann.Id));
            });
            Pass(3);
            Pass(4);
        }
        See("the foe is down", () => Hurt(foe, ann, 5000));
        Pass(20);
        See("nobody has come", () => mStaged.Until(() => foe.IsOut));
        See("all others fall", () =>
        {
            foreach (Fighter other in Match.Fighters.Where(f => f.SquadId != ann.SquadId).ToList())
                for (int blow = 0; blow < 2; blow++) Hurt(other, mate, 5000);
        });
        Finish();
    }

    [Fact]
    public void Fire_and_tornado_affect_a_player_only_while_they_last()
    {
        Begin("ground", "QVTDM");
        Fighter ann = mWatched[0], foe = mWatched[^1];
        Vector2 here = foe.Position, aside = here + new Vector2(20, 0);
        StagedFight.Put(ann, here);
        foreach (var (kind, rules) in Match.Rules.Areas)
        {
            ann.Hero = Enumerable.Range(1, 10).Select(hero => Match.Room.World.Heroes.Build($"IGS-{hero}", 10, ""))
                .First(hero => rules.Weapons.Contains(hero.Weapons[1].Id));
            ann.SuperLandings = 1;
            See($"her weapon leaves a {kind} under her foe", () =>
            {
                Match.Areas.Begin(ann, kind, new KeyValues().PutInt("x", Thousandths.From(here.X)).PutInt("y", Thousandths.From(here.Y)));
                mStaged.Run(rules.Tick / 2);
            });
            foreach (Vector2 at in (Vector2[])[aside, here])
            {
                See(at == here ? "he gets into it again" : "he gets out of it", () =>
                {
                    StagedFight.Put(foe, at);
                    mStaged.Run(rules.Tick);
                });
            }
            See("it is gone", () => mStaged.Run(rules.Life));
        }
        mJournal.Close();
    }

    [Fact]
    public void A_knocked_out_player_can_choose_the_next_hero_but_only_once()
    {
        Begin("return_as", "QVTDM", player: new Dictionary<string, int>());
        Fighter ann = mWatched[0], foe = mWatched[^1];
        ann.Occupant.Account = ann.Occupant.Account with { Owned = new HashSet<string> { "IGS-1-2", "IGS-3-4", "IGS-5-1" } };
        foreach (string[] choices in (string[][])[["IGS-3-4", "IGS-5-1"], [], ["IGS-1-2"]])
        {
            See("Ann is out", () => Hurt(ann, foe, 9999));
            if (choices.Length > 0) See("looks at her heroes", () => Match.ReceiveAction(ann.Occupant, ann.Occupant, ActionCommandTypes.BROWSE_HEROES, new()));
            foreach (string choice in choices) See($"wants to be {choice}", () => Choose(choice));
            See("she is back", () => mStaged.Until(() => !ann.IsDead && Match.Now > ann.InvincibleUntil));
            See("wants to be another again", () => Choose("IGS-5-1"));
        }
        mJournal.Close();

        void Choose(string hero) =>
            Match.ReceiveComponent(ann.Occupant, ann.Occupant, Types.HERO, ann.Id, new Protocol.Rooms.Hero { heroAvatarId = hero }.ToSFS());
    }

    /// <summary>Power-ups are held in the hand in a team match, and in slots in a battle royale.</summary>
    [Theory]
    [InlineData("gifts_in_hand", "QVTDM")]
    [InlineData("gifts_in_pockets", "QVBR")]
    public void Every_gift_works_the_second_time_too_and_goes_with_a_knock_out(string journal, string eventId)
    {
        const double kUntilItRests = 18;
        Fighter ann = null!, foe = null!;
        Begin();
        mJournal = new Journal(journal, () => HeldBy(ann).Append(("her foe", $"{foe.Health}"))
            .Append(("who stands far away", string.Join(' ', Match.Fighters.Except([ann, foe]).Select(other => other.Health)))));
        foreach (string gift in Match.Rules.PowerUps.Keys)
        {
            See($"she begins a fight with {sGifts[gift]}", Begin);
            for (int time = 1; time <= 2; time++)
            {
                See("half dead she uses it", () =>
                {
                    Hurt(ann, foe, ann.Health / 2);
                    Use(ann, gift);
                    TakeOut(ann, gift, foe);
                });
                See("a moment later", () => mStaged.Run(1.5));
                if (time == 1) See("much later", () => mStaged.Run(kUntilItRests));
            }
            See("she is out, and back", () =>
            {
                Match.AddLife(ann, 1);
                Hurt(ann, foe, 9999);
                mStaged.Until(() => !ann.IsDead);
            });
        }
        mJournal.Close();

        void Begin()
        {
            mStaged = new StagedFight(eventId, people: 4);
            ann = Match.Fighters[0];
            foe = Match.Fighters.First(other => other.SquadId != ann.SquadId);
        }
    }

    /// <summary>Uses a held power-up, if it is one that waits for the client.</summary>
    void TakeOut(Fighter fighter, string gift, Fighter foe)
    {
        if (gift == Powerup.HEALTH) Match.PowerUps.HealFromSlot(fighter, isHealing: true);
        if (gift == Powerup.SPEED) Match.PowerUps.UseSpeedPowerUp(fighter);
        if (gift != Powerup.GRENADE) return;
        StagedFight.Put(foe, fighter.Position);
        Match.PowerUps.Throw(fighter, fighter.Occupant, new KeyValues());
        Match.PowerUps.Explode(fighter, new KeyValues().PutInt("x", Thousandths.From(foe.Position.X)).PutInt("y", Thousandths.From(foe.Position.Y)));
    }

    IEnumerable<(string, string)> HeldBy(Fighter fighter)
    {
        PowerUpHold held = fighter.PowerUp;
        yield return ("health", $"{fighter.Health} of {fighter.MaxHealth}");
        yield return ("heals", FormattableString.Invariant($"{fighter.HealsPerSecond:0}"));
        yield return ("shield", $"{held.Shield}");
        yield return ("quick shoes", $"{Match.PowerUps.HasSpeedPowerUp(fighter)}");
        yield return ("charge", $"{fighter.Power} of {fighter.Hero.Weapons[0].RequiredPower}");
        yield return ("lives", $"{fighter.Lives}");
        yield return ("holds", $"{held.Type}{(held.IsActive ? " at work" : "")}{(Match.Now < held.ReadyAt ? ", and may take nothing yet" : "")}");
        yield return ("pockets", Journal.Describe(held.Slots));
    }

    void Begin(string journal, string eventId, IReadOnlyDictionary<string, int>? player = null)
    {
        mStaged = new StagedFight(eventId, people: 12, player);
        Fighter ann = Match.Fighters.FirstOrDefault(f => !f.Occupant.IsBot) ?? Match.Fighters[0];
        Fighter[] sorted = [ann, .. Match.Fighters.Where(f => f != ann).OrderBy(f => f.Id, StringComparer.Ordinal)];
        mWatched = [.. sorted.Where(f => f.SquadId == ann.SquadId).Take(2), .. sorted.Where(f => f.SquadId != ann.SquadId).Take(2)];
        // Results are reported for them as for players.
        foreach (Fighter fighter in mWatched) fighter.Occupant.HasBegun = true;
        mOther = new VisitorRecorder(mStaged.Room, ann.Occupant.Account with { Id = "" });
        bool hasBegun = false;
        mJournal = new Journal(journal, () => hasBegun ? Look() : []);
        See("it begins", () => hasBegun = true);
    }

    /// <summary>Measures how fast the room lets a fighter run.</summary>
    /// <param name="after">Seconds to run first, until the room no longer makes allowance for a connection that was delayed.</param>
    string Pace(Fighter runner, double after, Action? first = null)
    {
        const double kRunSeconds = 2;
        first?.Invoke();
        DateTimeOffset began = Match.Now;
        Vector2 middle = Match.Map.Bounds.Middle;
        double way = 0;
        mStaged.Until(() =>
        {
            double passed = (Match.Now - began).TotalSeconds;
            Vector2 before = runner.Position, target = middle + new Vector2(0, (int)passed % 2 == 0 ? 12 : -12);
            StagedFight.Put(runner, Match.Follow(runner.Occupant, runner.Occupant, before, target));
            if (passed > after) way += Vector2.Distance(before, runner.Position) / kRunSeconds;
            return passed >= after + kRunSeconds;
        });
        return FormattableString.Invariant($"{way:0.#} a second");
    }

    void Finish()
    {
        See("the winners are celebrated", () => mStaged.Run(5));
        Match.CleanUp();
        mJournal.Note("all is cleared away but", Look().Select(left => left.Item1).Where(place => !place.EndsWith("is paid", StringComparison.Ordinal)));
        mJournal.Close();
    }

    void See(string step, Action deed) => mJournal.See(step, deed);

    void Pass(double seconds) => See($"{seconds} seconds later", () => mStaged.Run(seconds));

    void Hurt(Fighter victim, Fighter by, int damage) => Match.Combat.Hurt(victim, damage, by, PlayerHealth.Type.Bullet);

    void Use(Fighter fighter, string gift)
    {
        HashSet<string> before = [.. Match.State.All(Types.SPAWNER).Select(spawner => spawner.Id)];
        Match.Gifts.Drop(gift, "lt", fighter.Position, 0, fighter.Position, 60);
        var request = new EquippedPowerUpV2 { powerUpSpawnId = Match.State.All(Types.SPAWNER).Single(spawner => !before.Contains(spawner.Id)).Id };
        Match.PowerUps.Ask(fighter, request);
        request.isActivated = true;
        Match.PowerUps.Ask(fighter, request);
    }

    IEnumerable<(string, string)> Look()
    {
        foreach (Actor actor in mStaged.Room.State.State.Actors.Values.SelectMany(ofType => ofType.Values))
        {
            if (actor.Type == Types.PLAYER && !mWatched.Any(fighter => fighter.Actor == actor)) continue;
            foreach (Comp comp in actor.Comps.Values.SelectMany(ofType => ofType.Values))
                yield return ($"{actor.Id} {sTypes[comp.Type]}{(comp.Id == actor.Id.Text ? "" : " " + comp.Id)}",
                    TimeLeft().Replace(comp.Data!.ToSFS().ToString(), "{"));
        }
        mSeenShots.AddRange(from shot in mOther?.Take() ?? []
                            where shot.Name is AcsContract.BULLET_FIRE or AcsContract.RELAY_GRENADE_THROW
                            select $"{shot.Name} {shot.Data}");
        foreach (string shot in mSeenShots) yield return ("others see", shot);
        foreach (Fighter fighter in mWatched)
            yield return ($"{fighter.Id} has done", Journal.Describe(fighter.Tally.ToStatistics()));
        foreach (MatchOutcome outcome in ((TestAccounts)mStaged.Room.World.Accounts).Ended.OrderBy(outcome => outcome.PlayerId, StringComparer.Ordinal))
            yield return ($"{outcome.PlayerId} is paid", $"{outcome.Result}, place {outcome.Place} of {outcome.Places}, alive {outcome.SecondsAlive:0} of "
                + $"{outcome.Seconds:0} seconds{(outcome.IsMvp ? ", the best" : "")}");
    }

    internal static Dictionary<string, string> NamesIn(Type constants) => constants.GetFields(BindingFlags.Public | BindingFlags.Static)
        .DistinctBy(field => field.GetValue(null)).ToDictionary(field => (string)field.GetValue(null)!, field => field.Name);

    /// <summary>Matches the remaining time of a timer, which isn't recorded.</summary>
    [GeneratedRegex(@"\{l: \d+, ")]
    private static partial Regex TimeLeft();
}
