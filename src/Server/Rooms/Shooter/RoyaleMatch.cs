using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Everybody against everybody, alone or in squads, while a storm closes in; the last squad standing wins.</summary>
public sealed class RoyaleMatch : ShooterMatch
{
    /// <summary>Programs look for the length of the match on this squad, also where it has no members.</summary>
    const string kDetailsSquad = Ids.SQUADB;

    readonly RoyaleRules mRules;
    readonly Storm mStorm;
    readonly Loot mLoot;
    readonly Rescue mRescue;

    /// <summary>Squads that are out, the first one first.</summary>
    readonly List<string> mOut = [];
    int mSquads;

    public RoyaleMatch(ActorRoom room, Action isOver) : base(room, isOver)
    {
        mRules = room.Numbers<RoyaleRules>();
        PowerUps.GoIntoSlots = true;
        PowerUps.SlotSizes = mRules.Slots;
        (Gifts.Weights, Gifts.Fixed) = (mRules.Places.Weights, mRules.Places.Count);
        mStorm = new Storm(this, room.Plan.IsSolo ? mRules.Storm : mRules.SquadStorm);
        mLoot = new Loot(this, mRules);
        mRescue = new Rescue(this, mRules.Down);
    }

    protected override string RoundStatus => Ids.BR_STATUS;
    protected override IReadOnlyDictionary<string, double> Lengths => mRules.Status;
    protected override double RoundLength => mStorm.Length + 60;
    protected override int LivesGiven => mRules.Lives.Given;
    public override FeaturesEnabled Features => new() { IsLivesEnabled = true };

    protected override IReadOnlyList<SquadPlan> DrawSquads()
    {
        List<Occupant> players = [.. Room.Players];
        World.Chance.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(players));
        List<SquadPlan> squads = [];
        if (Room.Plan.IsSolo)
        {
            // Alone, a squad has the id of its player: some screens ask for the one, some for the other.
            foreach (Occupant player in players) squads.Add(World.Squads.Plan(player.Id, [player], squads.Count));
        }
        else
        {
            // People who wait together fight together.
            string[] ids = [Ids.SQUADB, Ids.SQUADP, Ids.SQUADG, Ids.SQUADO];
            foreach (var (s, members) in Companions.Divide(players, ids.Length, mRules.PerSquad).Index())
                if (members.Count > 0) squads.Add(World.Squads.Plan(ids[s], members));
            World.Chance.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(squads));
        }
        mSquads = squads.Count;
        return squads;
    }

    protected override Vector2 StartOf(int squad, int place, int order)
    {
        Vector2[] places = Map.Spawns["SpawnPos_BR"];
        return places[order % places.Length];
    }

    /// <summary>Whose tent lies in the storm comes back inside the circle.</summary>
    public override bool IsStart(Fighter fighter, Vector2 place) => base.IsStart(fighter, place) || (fighter.Tally.Deaths > 0 && mStorm.Spares(place));

    /// <summary>No tent is home that lies in the storm.</summary>
    public override Vector2 HomeOf(Fighter fighter) => mStorm.Spares(fighter.Start) ? fighter.Start : fighter.Position;

    public override void Prepare()
    {
        base.Prepare();
        if (State.Find(Types.SQUAD, kDetailsSquad) is not { } squad)
        {
            squad = State.Add(Types.SQUAD, kDetailsSquad);
            State.Set(squad, Types.SQUAD_COMP, new Squad());
            // It counts as out from the start, so that nobody's place is wrong by one.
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
        bool hasHelp = Fighters.Any(f => f != victim && f.SquadId == victim.SquadId && f.CanAct);
        if (!victim.IsDown && hasHelp)
        {
            mRescue.KnockDown(victim, by);
            return;
        }
        Finish(victim, by ?? mRescue.DownedBy(victim), reason);
        CheckEnd();
    }

    public override void Left(Occupant occupant)
    {
        if (Find(occupant.Id) is { } fighter) mRescue.Forget(fighter);
        base.Left(occupant);
    }

    /// <summary>Out of the match, or back with the life that was found.</summary>
    public void Finish(Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        if (victim.IsDead || victim.IsOut) return;
        mRescue.Forget(victim);
        AddLife(victim, -1);
        mLoot.Leave(victim);
        Combat.KnockOut(victim, by, reason, returns: victim.Lives > 0);
        if (victim.Lives > 0) return;
        PutOut(victim);
        State.Set(victim.Actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        State.Set(victim.Actor, Types.PLAYER_STATUS, new PlayerStatus { PlayerInGameStatus = PlayerInGameStatus.IN_GAME_END });
        NoteSquad(victim.SquadId);
    }

    public override void CheckEnd()
    {
        if (!IsFighting) return;
        // Without anybody who stands there is nobody to help the others up.
        foreach (Fighter down in Fighters.Where(f => f.IsDown).ToList())
            if (!Fighters.Any(f => f.SquadId == down.SquadId && f.CanAct)) Finish(down, mRescue.DownedBy(down), PlayerHealth.Type.None);
        foreach (Actor squad in State.All(Types.SQUAD)) NoteSquad(squad.Id);
        List<string> standing = [.. Fighters.Where(f => !f.IsOut).Select(f => f.SquadId).Distinct()];
        if (standing.Count <= 1) Decide(standing);
    }

    /// <summary>The healthiest would have held out longest.</summary>
    protected override void BreakOff() =>
        Decide([.. Fighters.Where(f => !f.IsOut).OrderByDescending(f => f.Health).Select(f => f.SquadId).Distinct()]);

    void Decide(List<string> standing)
    {
        List<string> ranking = [.. standing, .. mOut.AsEnumerable().Reverse()];
        End(ranking.FirstOrDefault("")!, ranking, WinnerReason.MATCHOVER);
    }

    public override int Places => mSquads;

    protected override int PlaceOf(Fighter fighter)
    {
        int at = mOut.IndexOf(fighter.SquadId);
        return at < 0 ? Math.Max(1, mSquads - mOut.Count) : mSquads - at;
    }

    protected override MatchResult ResultOf(Fighter fighter) => PlaceOf(fighter) == 1 ? MatchResult.Win : MatchResult.Loss;

    void NoteSquad(string squadId)
    {
        bool isEmpty = State.Find(Types.SQUAD, squadId)?.FindOne<Squad>(Types.SQUAD_COMP) is { Players.Count: 0, LeftPlayers.Count: 0 };
        if (isEmpty || mOut.Contains(squadId) || Fighters.Any(f => f.SquadId == squadId && !f.IsOut)) return;
        mOut.Add(squadId);
        State.Change<EliminatedOrder>(Room.Game, Types.ELIMINATED_PLAYERS, o => o.EliminatedPlayers.Add(squadId));
    }
}
