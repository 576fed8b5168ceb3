using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>
/// Two teams fight for points. The team with more points wins when time is up, or earlier if it has enough points or a large lead. In matches with lives,
/// points don't end the match early, but a team that has no lives left loses at once.
/// </summary>
public sealed class TeamMatch : ShooterMatch
{
    const string kRed = Ids.SQUADR, kBlue = Ids.SQUADB;

    /// <summary>Spawn point of fighters for whom the map has none. Clients use the same.</summary>
    static readonly Vector2 sFallbackStart = new(20, 20);

    readonly TeamRules mRules;

    /// <summary>Gives better bots to the team that is behind, in matches with new players.</summary>
    readonly CloseMatch mCloseMatch;
    DateTimeOffset mNextGoldenAt;
    DateTimeOffset mNextCircleTick;

    public TeamMatch(ActorRoom room, Action onOver) : base(room, onOver)
    {
        mRules = room.Numbers<TeamRules>();
        Gifts.Weights = mRules.PowerUpWeights;
        mCloseMatch = new CloseMatch(this, World.Content.Rules.Read<BotFighterRules>().Bots.CloseMatch);
    }

    protected override string RoundStatus => Ids.TDM_STATUS;
    protected override IReadOnlyDictionary<string, double> Lengths => mRules.Status;
    protected override double RoundLength => mRules.Status[Statuses.PW_IN_MINIGAME];
    protected override int LivesGiven => mRules.Lives.Given;
    bool CountsLives => mRules.Lives.On;
    public override FeaturesEnabled Features => new() { IsLivesEnabled = mRules.Lives.On, IsHeroSwapEnabled = mRules.HeroSwap };

    protected override IReadOnlyList<SquadPlan> DrawSquads()
    {
        // Players in the left half of the lobby are blue. If their team is full, they join the other one.
        List<Occupant> players = [.. Room.Players.OrderBy(o => o.IsBot).ThenBy(o => o.Seat)];
        var blue = new List<Occupant>();
        var red = new List<Occupant>();
        foreach (Occupant player in players)
        {
            bool sitsLeft = player.Seat % 2 == 0;
            List<Occupant> own = sitsLeft ? blue : red;
            List<Occupant> other = sitsLeft ? red : blue;
            List<Occupant> team = own.Count < mRules.PerSquad ? own : other;
            team.Add(player);
        }
        SquadBook book = World.Squads;
        // The first squad starts on the right side of the map, the second on the left.
        return [book.Plan(kRed, red), book.Plan(kBlue, blue)];
    }

    protected override Vector2 StartOf(int squad, int member, int order)
    {
        Vector2[] spawnPoints = Map.Spawns[squad == 0 ? "SpawnPosTeam1" : "SpawnPosTeam2"];
        return member < spawnPoints.Length ? spawnPoints[member] : sFallbackStart;
    }

    /// <summary>Once the safe zone has appeared, fighters may also respawn between their spawn point and the middle of the map.</summary>
    public override bool IsStart(Fighter fighter, Vector2 place)
    {
        if (base.IsStart(fighter, place)) return true;
        bool hasSafeZone = SecondsFought >= mRules.Circle.After && mRules.Circle.Maps.Contains(Map.Name);
        if (!hasSafeZone || fighter.Tally.Deaths == 0) return false;
        Vector2 middle = Map.Bounds.Middle;
        Vector2 nearestAllowed = Vector2.Clamp(place, Vector2.Min(fighter.Start, middle), Vector2.Max(fighter.Start, middle));
        return Vector2.Distance(place, nearestAllowed) < kSpawnRadius;
    }

    public override void Prepare()
    {
        base.Prepare();
        Actor blue = State.Find(Types.SQUAD, kBlue)!;
        // Clients look for the rules of the match on the blue squad, whichever is their own.
        State.Set(blue, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails
        {
            roundDuration = RoundLength * 1000,
            playerHiddenHealthIncrement = mRules.HideHealBonus,
            playerKillScore = Rules.Score.Kill,
            firstWinAlertPercent = (int)(mRules.Alerts.Points.ElementAtOrDefault(0) * 100),
            secondWinAlertPercent = (int)(mRules.Alerts.Points.ElementAtOrDefault(1) * 100),
            // Each client shows its own team in blue.
            isMyTeamBlue = true,
        });
        State.Set(blue, Types.TDM_ROUND_INFO, new TDMRoundInfo
        {
            roundNo = 1,
            roundWinScoreThreshold = mRules.Win.Points,
            teamScoreDiffToWin = mRules.Win.Difference,
            roundDuration = RoundLength * 1000,
        });
    }

    protected override void FightBegins()
    {
        Room.Later.MoveOnAfter(RoundLength, EndByTime);
        mNextGoldenAt = Now + TimeSpan.FromSeconds(mRules.Golden.After);
        mNextCircleTick = Now + TimeSpan.FromSeconds(mRules.Circle.After);
    }

    protected override void FightGoesOn()
    {
        int blueLead = Score(kBlue) - Score(kRed);
        mCloseMatch.Step(kBlue, blueLead, secondsLeft: RoundLength - SecondsFought);
        if (Now >= mNextGoldenAt && mRules.Golden.Types.Length > 0) OfferGolden();
        if (Now < mNextCircleTick || !mRules.Circle.Maps.Contains(Map.Name)) return;
        mNextCircleTick = Now + TimeSpan.FromSeconds(1);
        // Fighters are vulnerable while they are outside the safe zone.
        foreach (Fighter fighter in Fighters.Where(f => f.IsVulnerable).ToList())
            Combat.Hurt(fighter, mRules.Circle.DamagePerSecond, by: null, PlayerHealth.Type.Storm);
    }

    public override void Fallen(Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        if (CountsLives) AddLife(victim, -1);
        bool returns = !CountsLives || victim.Lives > 0;
        Combat.KnockOut(victim, by, reason, returns);
        if (!returns) PutOut(victim);
        CheckEnd();
    }

    public override void CheckEnd()
    {
        if (!IsFighting) return;
        int blue = Score(kBlue), red = Score(kRed);
        bool blueStands = Stands(kBlue), redStands = Stands(kRed);
        if (!blueStands && !redStands) Finish(Winner(blue, red), WinnerReason.MATCHOVER);
        else if (!redStands) Finish(kBlue, WinnerReason.MATCHOVER);
        else if (!blueStands) Finish(kRed, WinnerReason.MATCHOVER);
        else if (CountsLives) return;
        else if (Math.Abs(blue - red) >= mRules.Win.Difference) Finish(Winner(blue, red), WinnerReason.SCOREDIFF);
        else if (Math.Max(blue, red) >= mRules.Win.Points) Finish(Winner(blue, red), WinnerReason.MATCHOVER);
    }

    protected override void BreakOff() => EndByTime();

    /// <summary>Always 0, since a team match is won, lost or drawn, and has no ranks.</summary>
    protected override int PlaceOf(Fighter fighter) => 0;

    /// <summary>Result of the fighter's team; a loss as long as the match hasn't ended.</summary>
    protected override MatchResult ResultOf(Fighter fighter)
    {
        if (!HasEnded) return MatchResult.Loss;
        string winner = Room.Game.FindOne<WinnerComp>(Types.WINNER)?.WinnerSquadId ?? "";
        if (winner.Length == 0) return MatchResult.Draw;
        return winner == fighter.SquadId ? MatchResult.Win : MatchResult.Loss;
    }

    void EndByTime()
    {
        int blue = Score(kBlue), red = Score(kRed);
        Finish(Winner(blue, red), blue == red ? WinnerReason.MATCHDRAW : WinnerReason.MATCHOVER);
    }

    /// <param name="winner">Id of the winning team; empty for a draw.</param>
    void Finish(string winner, WinnerReason reason)
    {
        List<string> ranking = winner == kRed ? [kRed, kBlue] : [kBlue, kRed];
        End(winner, ranking, reason);
    }

    /// <summary>Id of the team with more points; empty if both have the same.</summary>
    static string Winner(int blue, int red)
    {
        if (blue == red) return "";
        return blue > red ? kBlue : kRed;
    }

    int Score(string squad) => State.Find(Types.SQUAD, squad)?.FindOne<ScoreComp>(Types.SCORE)?.Score ?? 0;

    bool Stands(string squad) => Fighters.Any(f => f.SquadId == squad && !f.IsOut);

    void OfferGolden()
    {
        mNextGoldenAt = Now + TimeSpan.FromSeconds(mRules.Golden.Again);
        string type = DrawType();
        foreach (int place in mRules.Golden.Places)
        {
            Gifts.Offer(place, type);
            if (!mRules.Golden.SameOnBoth) type = DrawType();
        }

        string DrawType() => mRules.Golden.Types[World.Chance.Next(mRules.Golden.Types.Length)];
    }
}
