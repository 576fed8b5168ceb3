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
    /// <summary>Names of component types and power-ups, by the values that the messages contain.</summary>
    static readonly Dictionary<string, string> sTypes = NamesIn(typeof(Types)), sGifts = NamesIn(typeof(Powerup));

    StagedFight mStaged = null!;
    Journal mJournal = null!;

    /// <summary>Another visitor of the room. Of the messages to this visitor, only shots and grenades are recorded.</summary>
    VisitorRecorder? mOther;
    readonly List<string> mSeenShots = [];

    /// <summary>The fighters who are recorded: Ann, a teammate if she has one, and two opponents.</summary>
    Fighter[] mWatched = [];

    ShooterMatch Match => mStaged.Match;

    [Fact]
    public void Two_teams_fight_until_the_time_is_up()
    {
        Begin("teams", "QVTDM");
        Fighter ann = mWatched[0], mate = mWatched[1], cat = mWatched[2];
        for (int time = 1; time <= 2; time++)
        {
            Step("her mate hits the foe", () => Hurt(cat, by: mate, 100));
            Pass(7);
            Step("hits him again", () => Hurt(cat, by: mate, 100));
            Step("the foe puts on a shield", () => Use(cat, Powerup.SHIELD));
            Step("Ann knocks him out", () => Hurt(cat, by: ann, 5000));
            Step("he is back", () => mStaged.Until(() => !cat.IsDead));
            Step("he knocks her out alone", () => Hurt(ann, by: cat, 5000));
            Step("she is back", () => mStaged.Until(() => !ann.IsDead));
            Pass(3);
        }
        Step("her super weapon is charged", () => Match.Combat.Charge(ann, 999));
        foreach (int slot in (int[])[1, 0, 1]) Step($"takes weapon {slot}", () => Match.Combat.TakeWeapon(ann, slot));
        // "ty" is the slot of the weapon, here that of the super weapon.
        Step("shoots", () => Match.Combat.Fire(ann, ann.Occupant, new WeaponAnimation().ToSFS().PutInt("ty", 1)));
        Step("takes the first one again", () => Match.Combat.TakeWeapon(ann, slot: 0));
        Step("is hit and hides in a bush", () =>
        {
            Hurt(ann, by: cat, 300);
            StagedFight.Put(ann, Match.Map.Bushes[0].Area.Middle);
            Match.Combat.SetHidden(ann, isHidden: true);
        });
        Pass(3);
        Step("throws a grenade", () =>
        {
            Use(ann, Powerup.GRENADE);
            UseHeld(ann, Powerup.GRENADE, cat);
        });
        string paceBarefoot = Pace(ann, after: 8);
        Use(ann, Powerup.SPEED);
        string paceInShoes = Pace(ann, after: 0);
        mJournal.Note("runs barefoot, and then in quick shoes", [paceBarefoot, paceInShoes]);
        // Rare power-ups appear after 75 seconds.
        Step("golden gifts have grown", () => mStaged.Until(() => Match.SecondsFought > 76, within: 100));
        Step("the time is up", () => mStaged.Until(() => Match.HasEnded, within: 200));
        Finish();
    }

    /// <summary>
    /// Plays events with different rules. Nobody does anything, and all fighters are healed until the storm has closed in on a single point.
    /// </summary>
    [Fact]
    public void Each_event_is_played_by_its_own_rules()
    {
        var journal = new Journal("events");
        foreach (var (eventId, people) in new[] { ("QVTDM", 8), ("QVTDM_2V2", 4), ("TDMRB", 8), ("QVBR", 12), ("EVT-LAMPS", 16) })
        {
            mStaged = new StagedFight(eventId, people);
            List<string> facts = [.. Look().Select(fact => $"{fact.Place} {fact.Value}".TrimEnd())];
            HashSet<string> seen = [];
            mStaged.RepeatUntil(() => Match.HasEnded, within: 600, () =>
            {
                StormComp? storm = mStaged.Room.Game.FindOne<StormComp>(Types.STORM);
                bool hasClosedIn = storm is { StartingRadius: < 1 };
                if (!hasClosedIn)
                {
                    foreach (Fighter fighter in Match.Fighters) fighter.Health = fighter.MaxHealth;
                }
                if (storm is not null) Tell(FormattableString.Invariant($"a circle of {storm.StartingRadius:0} hurts {storm.Damage} a second"));
                foreach (Actor gift in Match.State.All(Types.SPAWNER).Where(gift => gift.FindOne<AirDrop>(Types.AIR_DROP) is not null))
                    Tell($"{gift.Id} falls from the sky");
            });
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
    public void A_battle_royale_ends_when_one_player_is_left()
    {
        Begin("royale", "QVBR");
        Fighter ann = mWatched[0], cat = mWatched[1], dan = mWatched[2];
        // The first air drop comes after 60 seconds.
        Step("a minute later something falls from the sky", () => mStaged.Until(() => Match.SecondsFought > 61, within: 100));
        Step("Cat finds another life", () => Use(cat, Powerup.EXTRA_LIFE));
        Step("Cat puts on a shield", () => Use(cat, Powerup.SHIELD));
        Step("Ann knocks her out", () => Hurt(cat, by: ann, 5000));
        Step("she is back", () => mStaged.Until(() => !cat.IsDead));
        Pass(3);
        int best = Match.Map.Lootboxes.Index().MaxBy(box => box.Item.Tier).Index;
        Step("Cat opens a golden chest", () =>
        {
            StagedFight.Put(cat, Match.Map.Lootboxes[best].At);
            // Chests are numbered from 1.
            Match.ReceiveAction(cat.Occupant, cat.Occupant, ActionCommandTypes.OPEN_LOOT_BOX, new KeyValues().PutUtf("id", $"{best + 1}"));
        });
        Step("Dan is out", () => Hurt(dan, by: ann, 5000));
        Pass(10);
        Step("Cat is out", () => Hurt(cat, by: ann, 5000));
        Pass(10);
        Step("all others fall", () =>
        {
            foreach (Fighter other in Match.Fighters.Except(mWatched).ToList()) Hurt(other, by: ann, 5000);
        });
        Finish();
    }

    [Fact]
    public void A_downed_player_is_revived_by_a_teammate_or_eliminated()
    {
        Begin("squads", "EVT-LAMPS");
        Fighter ann = mWatched[0], mate = mWatched[1], foe = mWatched[2];
        for (int time = 1; time <= 2; time++)
        {
            Step("Ann is down", () => Hurt(ann, by: foe, 5000));
            Step("her mate bends down to her", () =>
            {
                StagedFight.Put(mate, ann.Position);
                Match.ReceiveAction(mate.Occupant, mate.Occupant, ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", ann.Id));
            });
            // Reviving takes 4 seconds.
            Pass(3);
            Pass(4);
        }
        Step("the foe is down", () => Hurt(foe, by: ann, 5000));
        Pass(20);
        Step("nobody has come", () => mStaged.Until(() => foe.IsOut));
        Step("all others fall", () =>
        {
            // The first blow may only knock a fighter down.
            foreach (Fighter other in Match.Fighters.Where(f => f.SquadId != ann.SquadId).ToList())
                for (int blow = 0; blow < 2; blow++) Hurt(other, by: mate, 5000);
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
            // Ann fights as the hero whose super weapon has this effect.
            ann.Hero = Enumerable.Range(1, 10).Select(hero => Match.Room.World.Heroes.Build($"IGS-{hero}", level: 10, skin: ""))
                .First(hero => rules.Weapons.Contains(hero.SuperWeapon.Id));
            // One bullet of the super weapon has been fired, and may leave the effect where it lands.
            ann.SuperLandings = 1;
            Step($"her weapon leaves a {kind} under her foe", () =>
            {
                Match.Areas.Begin(ann, kind, new KeyValues().PutInt("x", Thousandths.From(here.X)).PutInt("y", Thousandths.From(here.Y)));
                mStaged.Run(rules.Tick / 2);
            });
            Step("he gets out of it", () => StandAt(aside, rules.Tick));
            Step("he gets into it again", () => StandAt(here, rules.Tick));
            Step("it is gone", () => mStaged.Run(rules.Life));
        }
        mJournal.Close();

        void StandAt(Vector2 place, double seconds)
        {
            StagedFight.Put(foe, place);
            mStaged.Run(seconds);
        }
    }

    [Fact]
    public void A_knocked_out_player_can_choose_the_next_hero_but_only_once()
    {
        // Bots can't choose a hero, so Ann is a player. She has no statistics.
        Begin("return_as", "QVTDM", player: new Dictionary<string, int>());
        Fighter ann = mWatched[0], foe = mWatched[^1];
        ann.Occupant.Account = ann.Occupant.Account with { Owned = new HashSet<string> { "IGS-1-2", "IGS-3-4", "IGS-5-1" } };
        foreach (string[] choices in (string[][])[["IGS-3-4", "IGS-5-1"], [], ["IGS-1-2"]])
        {
            Step("Ann is out", () => Hurt(ann, by: foe, 9999));
            if (choices.Length > 0) Step("looks at her heroes", () => Match.ReceiveAction(ann.Occupant, ann.Occupant, ActionCommandTypes.BROWSE_HEROES, new()));
            foreach (string choice in choices) Step($"wants to be {choice}", () => Choose(choice));
            Step("she is back", () => mStaged.Until(() => !ann.IsDead && Match.Now > ann.InvincibleUntil));
            Step("wants to be another again", () => Choose("IGS-5-1"));
        }
        mJournal.Close();

        void Choose(string hero) =>
            Match.ReceiveComponent(ann.Occupant, ann.Occupant, Types.HERO, ann.Id, new Protocol.Rooms.Hero { heroAvatarId = hero }.ToSFS());
    }

    /// <summary>In a team match, fighters hold power-ups in the hand. In a battle royale, health, speed and grenades go into slots.</summary>
    [Theory]
    [InlineData("gifts_in_hand", "QVTDM")]
    [InlineData("gifts_in_pockets", "QVBR")]
    public void Every_power_up_works_a_second_time_and_is_lost_with_a_knock_out(string journal, string eventId)
    {
        // No power-up works longer than this, its cooldown included.
        const double kEffectSeconds = 18;
        Fighter ann = null!, foe = null!;
        // The journal looks at the two fighters as soon as it is created.
        BeginFight();
        mJournal = new Journal(journal, LookAtAll);
        foreach (string gift in Match.Rules.PowerUps.Keys)
        {
            Step($"she begins a fight with {sGifts[gift]}", BeginFight);
            for (int time = 1; time <= 2; time++)
            {
                Step("half dead she uses it", () =>
                {
                    Hurt(ann, by: foe, ann.Health / 2);
                    Use(ann, gift);
                    UseHeld(ann, gift, foe);
                });
                Step("a moment later", () => mStaged.Run(1.5));
                if (time == 1) Step("much later", () => mStaged.Run(kEffectSeconds));
            }
            Step("she is out, and back", () =>
            {
                Match.AddLife(ann, 1);
                Hurt(ann, by: foe, 9999);
                mStaged.Until(() => !ann.IsDead);
            });
        }
        mJournal.Close();

        IEnumerable<(string, string)> LookAtAll()
        {
            foreach (var fact in HeldBy(ann)) yield return fact;
            yield return ("her foe", $"{foe.Health}");
            yield return ("who stands far away", string.Join(' ', Match.Fighters.Except([ann, foe]).Select(other => other.Health)));
        }

        void BeginFight()
        {
            mStaged = new StagedFight(eventId, people: 4);
            ann = Match.Fighters[0];
            foe = Match.Fighters.First(other => other.SquadId != ann.SquadId);
        }
    }

    /// <summary>
    /// Uses a health or speed power-up that went into a slot. For a grenade, moves the foe to the fighter and lets the grenade explode there.
    /// <see cref="Use"/> has already started all other power-ups.
    /// </summary>
    void UseHeld(Fighter fighter, string gift, Fighter foe)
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
        yield return ("charge", $"{fighter.Power} of {fighter.Hero.Gun.RequiredPower}");
        yield return ("lives", $"{fighter.Lives}");
        string atWork = held.IsActive ? " at work" : "";
        string cooldown = Match.Now < held.ReadyAt ? ", and may take nothing yet" : "";
        yield return ("holds", $"{held.Type}{atWork}{cooldown}");
        yield return ("pockets", Journal.Describe(held.Charges));
    }

    void Begin(string journal, string eventId, IReadOnlyDictionary<string, int>? player = null)
    {
        mStaged = new StagedFight(eventId, people: 12, player);
        Fighter ann = Match.Fighters.FirstOrDefault(f => !f.Occupant.IsBot) ?? Match.Fighters[0];
        Fighter[] sorted = [ann, .. Match.Fighters.Where(f => f != ann).OrderBy(f => f.Id, StringComparer.Ordinal)];
        mWatched = [.. sorted.Where(f => f.SquadId == ann.SquadId).Take(2), .. sorted.Where(f => f.SquadId != ann.SquadId).Take(2)];
        // Results are reported only for players who have begun the match.
        foreach (Fighter fighter in mWatched) fighter.Occupant.HasBegun = true;
        // Without an ID, the room doesn't take this visitor for Ann.
        mOther = new VisitorRecorder(mStaged.Room, ann.Occupant.Account with { Id = "" });
        // As the journal sees nothing before the first step, that step records the whole state.
        bool hasBegun = false;
        mJournal = new Journal(journal, () => hasBegun ? Look() : []);
        Step("it begins", () => hasBegun = true);
    }

    /// <summary>Measures how fast the room lets a fighter run.</summary>
    /// <param name="after">Seconds to run before the measurement. At first the room grants more, since the connection may have been delayed.</param>
    string Pace(Fighter runner, double after)
    {
        const double kRunSeconds = 2;
        DateTimeOffset began = Match.Now;
        Vector2 middle = Match.Map.Bounds.Middle;
        double pace = 0;
        mStaged.RepeatUntil(() => SecondsRun() >= after + kRunSeconds, within: 60, () =>
        {
            // The fighter turns round each second.
            float targetY = (int)SecondsRun() % 2 == 0 ? 12 : -12;
            Vector2 before = runner.Position, target = middle + new Vector2(0, targetY);
            StagedFight.Put(runner, Match.Follow(runner.Occupant, runner.Occupant, before, target));
            bool isMeasured = SecondsRun() > after;
            if (isMeasured) pace += Vector2.Distance(before, runner.Position) / kRunSeconds;
        });
        return FormattableString.Invariant($"{pace:0.#} a second");

        double SecondsRun() => (Match.Now - began).TotalSeconds;
    }

    void Finish()
    {
        Step("the winners are celebrated", () => mStaged.Run(5));
        Match.CleanUp();
        mJournal.Note("all is cleared away but", Look().Select(left => left.Place).Where(place => !place.EndsWith("is paid", StringComparison.Ordinal)));
        mJournal.Close();
    }

    void Step(string step, Action deed) => mJournal.Step(step, deed);

    void Pass(double seconds) => Step($"{seconds} seconds later", () => mStaged.Run(seconds));

    void Hurt(Fighter victim, Fighter by, int damage) => Match.Combat.Hurt(victim, damage, by, PlayerHealth.Type.Bullet);

    /// <summary>Drops a power-up at the fighter's feet, and lets the fighter take and activate it.</summary>
    void Use(Fighter fighter, string gift)
    {
        HashSet<string> before = [.. Match.State.All(Types.SPAWNER).Select(spawner => spawner.Id)];
        // With the tag "lt", it is dropped like the loot of a knocked-out fighter.
        Match.Gifts.Drop(gift, tag: "lt", from: fighter.Position, angle: 0, at: fighter.Position, stays: 60);
        Actor dropped = Match.State.All(Types.SPAWNER).Single(spawner => !before.Contains(spawner.Id));
        var request = new EquippedPowerUpV2 { powerUpSpawnId = dropped.Id };
        Match.PowerUps.Ask(fighter, request);
        request.isActivated = true;
        Match.PowerUps.Ask(fighter, request);
    }

    IEnumerable<(string Place, string Value)> Look()
    {
        foreach (Actor actor in mStaged.Room.State.State.Actors.Values.SelectMany(ofType => ofType.Values))
        {
            if (actor.Type == Types.PLAYER && !mWatched.Any(fighter => fighter.Actor == actor)) continue;
            foreach (Comp comp in actor.Comps.Values.SelectMany(ofType => ofType.Values))
            {
                string id = comp.Id == actor.Id.Text ? "" : " " + comp.Id;
                string data = comp.Data!.ToSFS().ToString();
                string dataWithoutTime = TimeLeftEntry().Replace(data, "");
                yield return ($"{actor.Id} {sTypes[comp.Type]}{id}", dataWithoutTime);
            }
        }
        // Earlier shots are listed again each time. Otherwise the journal would record that they are gone.
        foreach (Frame frame in mOther?.Take() ?? [])
            if (frame.Name is AcsContract.BULLET_FIRE or AcsContract.RELAY_GRENADE_THROW) mSeenShots.Add($"{frame.Name} {frame.Data}");
        foreach (string shot in mSeenShots) yield return ("others see", shot);
        foreach (Fighter fighter in mWatched)
            yield return ($"{fighter.Id} has done", Journal.Describe(fighter.Tally.ToStatistics()));
        foreach (MatchOutcome outcome in ((TestAccounts)mStaged.Room.World.Accounts).Ended.OrderBy(outcome => outcome.PlayerId, StringComparer.Ordinal))
        {
            string rank = $"place {outcome.Place} of {outcome.Places}";
            string life = $"alive {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds";
            string best = outcome.IsMvp ? ", the best" : "";
            yield return ($"{outcome.PlayerId} is paid", $"{outcome.Result}, {rank}, {life}{best}");
        }
    }

    /// <summary>Returns the names of the constants in a class by their values. If several have the same value, the first name counts.</summary>
    internal static Dictionary<string, string> NamesIn(Type constants) => constants.GetFields(BindingFlags.Public | BindingFlags.Static)
        .DistinctBy(field => field.GetValue(null)).ToDictionary(field => (string)field.GetValue(null)!, field => field.Name);

    /// <summary>Matches the remaining time of a timer, which isn't recorded. It is the first entry of the timer's data.</summary>
    [GeneratedRegex(@"(?<=\{)l: \d+, ")]
    private static partial Regex TimeLeftEntry();
}
