using System.Numerics;
using System.Runtime.InteropServices;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>A battle royale match. Players fight alone or in squads while a storm closes in, and the last squad standing wins.</summary>
public sealed class RoyaleMatch : ShooterMatch
{
    /// <summary>Squad whose actor tells clients the length of the match. It exists even if nobody is in it.</summary>
    const string kDetailsSquad = Ids.SQUADB;

    /// <summary>Seconds for which the last circle stays before the storm closes it.</summary>
    const double kLastCircleTime = 60;

    readonly RoyaleRules mRules;
    readonly Storm mStorm;
    readonly Loot mLoot;
    readonly Rescue mRescue;

    /// <summary>Ids of the eliminated squads, in the order in which they were eliminated.</summary>
    readonly List<string> mEliminated = [];
    int mSquadCount;

    public RoyaleMatch(ActorRoom room, Action onOver) : base(room, onOver)
    {
        mRules = room.Numbers<RoyaleRules>();
        PowerUps.GoIntoSlots = true;
        PowerUps.SlotSizes = mRules.Slots;
        Gifts.Weights = mRules.Places.Weights;
        // Power-ups appear again and again at the first places of the map. The remaining places are for air drops.
        Gifts.Fixed = mRules.Places.Count;
        mStorm = new Storm(this, room.Plan.IsSolo ? mRules.Storm : mRules.SquadStorm);
        mLoot = new Loot(this, mRules);
        mRescue = new Rescue(this, mRules.Down);
    }

    protected override string RoundStatus => Ids.BR_STATUS;
    protected override IReadOnlyDictionary<string, double> Lengths => mRules.Status;
    protected override double RoundLength => mStorm.Length + kLastCircleTime;
    protected override int LivesGiven => mRules.Lives.Given;
    public override FeaturesEnabled Features => new() { IsLivesEnabled = true };

    protected override IReadOnlyList<SquadPlan> DrawSquads()
    {
        List<Occupant> players = [.. Room.Players];
        World.Chance.Shuffle(CollectionsMarshal.AsSpan(players));
        List<SquadPlan> squads = [];
        if (Room.Plan.IsSolo)
        {
            // In a solo match, a squad has the id of its only member, since some screens ask for the squad's id and some for the member's.
            foreach (Occupant player in players) squads.Add(World.Squads.Plan(player.Id, [player], order: squads.Count));
        }
        else
        {
            // Players who have come together are in the same squad if they fit into one.
            string[] ids = [Ids.SQUADB, Ids.SQUADP, Ids.SQUADG, Ids.SQUADO];
            foreach (var (s, members) in Companions.Divide(players, ids.Length, mRules.PerSquad).Index())
                if (members.Count > 0) squads.Add(World.Squads.Plan(ids[s], members));
            // The map's spawn points are given out in the order of the squads.
            World.Chance.Shuffle(CollectionsMarshal.AsSpan(squads));
        }
        mSquadCount = squads.Count;
        return squads;
    }

    protected override Vector2 StartOf(int squad, int member, int order)
    {
        Vector2[] spawnPoints = Map.Spawns["SpawnPos_BR"];
        return spawnPoints[order % spawnPoints.Length];
    }

    /// <summary>
    /// Whether a fighter may appear at a place: near their spawn point or, after a knock-out, anywhere in the circle, since the spawn point may lie in the
    /// storm.
    /// </summary>
    public override bool IsStart(Fighter fighter, Vector2 place) => base.IsStart(fighter, place) || (fighter.Tally.Deaths > 0 && mStorm.Spares(place));

    /// <summary>The spawn point or, if that lies in the storm, the fighter's own position.</summary>
    public override Vector2 HomeOf(Fighter fighter) => mStorm.Spares(fighter.Start) ? fighter.Start : fighter.Position;

    public override void Prepare()
    {
        base.Prepare();
        if (State.Find(Types.SQUAD, kDetailsSquad) is not { } squad)
        {
            squad = State.Add(Types.SQUAD, kDetailsSquad);
            State.Set(squad, Types.SQUAD_COMP, new Squad());
            // The empty squad counts as eliminated from the start, so that nobody's place is wrong by one.
            State.Set(Room.Game, Types.ELIMINATED_PLAYERS, new EliminatedOrder { EliminatedPlayers = [kDetailsSquad] });
        }
        State.Set(squad, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { roundDuration = RoundLength * 1000, playerKillScore = Rules.Score.Kill });
    }

    protected override void FightBegins()
    {
        mStorm.Begin();
        Room.Later.MoveOnAfter(RoundLength, mStorm.Close);
        mLoot.Begin();
    }

    protected override void FightGoesOn()
    {
        mStorm.Step();
        mRescue.Step();
    }

    protected override void ReceiveMore(Fighter fighter, string type, KeyValues data)
    {
        if (type == ActionCommandTypes.OPEN_LOOT_BOX) mLoot.Open(fighter, data.GetText("id") ?? "");
        else if (type == ActionCommandTypes.REVIVE_PLAYER && Find(data.GetText("dp")) is { } friend) mRescue.Help(fighter, friend);
    }

    public override void Fallen(Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        if (!victim.IsDown && HasHelper(victim))
        {
            mRescue.KnockDown(victim, by);
            return;
        }
        TakeLife(victim, by ?? mRescue.DownedBy(victim), reason);
        CheckEnd();
    }

    /// <summary>Whether another fighter of the same squad can act, and so revive this one.</summary>
    bool HasHelper(Fighter victim) => Fighters.Any(f => f != victim && f.SquadId == victim.SquadId && f.CanAct);

    public override void Left(Occupant occupant)
    {
        if (Find(occupant.Id) is { } fighter) mRescue.Forget(fighter);
        base.Left(occupant);
    }

    /// <summary>Takes a life from a fighter, who respawns if there is one left and is eliminated otherwise.</summary>
    public void TakeLife(Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        if (victim.IsDead || victim.IsOut) return;
        mRescue.Forget(victim);
        AddLife(victim, -1);
        mLoot.DropFrom(victim);
        Combat.KnockOut(victim, by, reason, returns: victim.Lives > 0);
        if (victim.Lives > 0) return;
        PutOut(victim);
        State.Set(victim.Actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        State.Set(victim.Actor, Types.PLAYER_STATUS, new PlayerStatus { PlayerInGameStatus = PlayerInGameStatus.IN_GAME_END });
        NoteIfEliminated(victim.SquadId);
    }

    /// <summary>Ends the match if at most one squad is left. Before that, fighters whom nobody can revive any more lose a life.</summary>
    public override void CheckEnd()
    {
        if (!IsFighting) return;
        TakeLivesOfHelpless();
        // TakeLife notes eliminated squads by itself, but not a squad whose last fighter has left the match.
        foreach (Actor squad in State.All(Types.SQUAD)) NoteIfEliminated(squad.Id);
        List<string> standing = [.. Fighters.Where(f => !f.IsOut).Select(f => f.SquadId).Distinct()];
        if (standing.Count <= 1) Decide(standing);
    }

    /// <summary>Takes a life from each fighter who is down and has no squad mate left who could revive them.</summary>
    void TakeLivesOfHelpless()
    {
        foreach (Fighter down in Fighters.Where(f => f.IsDown).ToList())
            if (!HasHelper(down)) TakeLife(down, mRescue.DownedBy(down), PlayerHealth.Type.None);
    }

    /// <summary>Ends the match early. The squad of the healthiest fighter wins.</summary>
    protected override void BreakOff()
    {
        IEnumerable<Fighter> healthiestFirst = Fighters.Where(f => !f.IsOut).OrderByDescending(f => f.Health);
        Decide([.. healthiestFirst.Select(f => f.SquadId).Distinct()]);
    }

    void Decide(List<string> standing)
    {
        List<string> ranking = [.. standing, .. mEliminated.AsEnumerable().Reverse()];
        End(ranking.FirstOrDefault("")!, ranking, WinnerReason.MATCHOVER);
    }

    public override int Places => mSquadCount;

    protected override int PlaceOf(Fighter fighter)
    {
        int eliminatedBefore = mEliminated.IndexOf(fighter.SquadId);
        bool isEliminated = eliminatedBefore >= 0;
        if (isEliminated) return mSquadCount - eliminatedBefore;
        // A squad that still stands has the worst of the places that are left.
        return Math.Max(1, mSquadCount - mEliminated.Count);
    }

    protected override MatchResult ResultOf(Fighter fighter) => PlaceOf(fighter) == 1 ? MatchResult.Win : MatchResult.Loss;

    void NoteIfEliminated(string squadId)
    {
        // A squad that never had members is `kDetailsSquad`. It has been listed as eliminated from the start, and must not be added again.
        bool isEmpty = State.Find(Types.SQUAD, squadId)?.FindOne<Squad>(Types.SQUAD_COMP) is { Players.Count: 0, LeftPlayers.Count: 0 };
        if (isEmpty || mEliminated.Contains(squadId) || Fighters.Any(f => f.SquadId == squadId && !f.IsOut)) return;
        mEliminated.Add(squadId);
        State.Change<EliminatedOrder>(Room.Game, Types.ELIMINATED_PLAYERS, o => o.EliminatedPlayers.Add(squadId));
    }
}
