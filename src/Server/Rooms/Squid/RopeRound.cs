using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>The round in which two teams pull at a rope. The average tap rate of each team counts.</summary>
public sealed class RopeRound : Round
{
    const string kLeft = Player.RED_TEAM, kRight = Player.GREEN_TEAM;

    /// <summary>Seconds for which a reported tap rate counts.</summary>
    const double kRateLifetime = 2.2;

    readonly Dictionary<Contestant, (double Rate, double At)> mRates = [];
    readonly Dictionary<Contestant, (double Rate, double Phase)> mBots = [];

    /// <summary>Distance by which the rope was pulled, in world units; negative if the right team leads.</summary>
    double mRopePosition;

    /// <summary>When the rope's position is sent next, in seconds of the round.</summary>
    double mNextSend;

    public RopeRound(IRoundHost host, IEnumerable<Contestant> players) : base(host, players, SquidGameType.TUG_OF_WAR)
    {
        // Players are divided first and then the bots, so that both teams are about equally strong.
        bool goesLeft = Chance.Next(2) == 0;
        foreach (Contestant who in Players.OrderBy(p => p.IsBot).ThenBy(_ => Chance.Next()))
        {
            if (Host.SideOf(who) is { } ownSide)
            {
                who.Team = ownSide;
            }
            else
            {
                who.Team = goesLeft ? kLeft : kRight;
                goesLeft = !goesLeft;
            }
            if (who.IsBot) mBots[who] = (Between(Bots.Taps), Chance.NextDouble() * Math.Tau);
        }
    }

    public override double CutScene => Rules.CutScene;
    RoundRules.RopeRules Rules => Host.Rounds.Rope;
    ContestantRules.RopeRules Bots => Host.Bots.Rope;

    /// <summary>True if the rope was pulled far enough, or if a team is empty.</summary>
    public override bool IsOver => Math.Abs(mRopePosition) >= Rules.FlagAt || !Team(kLeft).Any() || !Team(kRight).Any();

    IEnumerable<Contestant> Team(string side) => Players.Where(p => p.IsIn && p.Team == side);

    public override void PutAtStart()
    {
        foreach (string side in new[] { kLeft, kRight })
        {
            bool isLeft = side == kLeft;
            Vector2 first = Spot(isLeft ? "arrSpawnPointLeft" : "arrSpawnPointRight");
            var gap = new Vector2(isLeft ? -Rules.Apart : Rules.Apart, 0);
            Direction toRope = isLeft ? Direction.RIGHT : Direction.LEFT;
            foreach (var (index, who) in Team(side).Index()) who.Stand(first + index * gap, Pose.Stands, toRope);
        }
    }

    public override void Step()
    {
        // BotTimeFactor is below 1 only while no player is pulling any more. Then the rope moves faster, so that the round ends sooner.
        if (!IsFrozen()) mRopePosition += Rules.Pull * Lead() * RoomLoop.Step.TotalSeconds / BotTimeFactor;
        if (Elapsed < mNextSend) return;
        mNextSend = Elapsed + Rules.Send;
        Room.Tell(RoomHandleCommands.BATTLE_ROYALE_DATA, about: null, DescribeRope(new KeyValues(capacity: 1)));
    }

    public override bool Receive(Contestant sender, string command, KeyValues data)
    {
        if (command != RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA) return base.Receive(sender, command, data);
        double reported = data.GetDouble(PlayerBattleRoyaleData.TAP_RATE);
        double rate = double.IsFinite(reported) ? Math.Clamp(reported, 0, Rules.MostBelieved) : 0;
        mRates[sender] = (rate, Elapsed);
        return true;
    }

    /// <summary>Always false, since only the rope decides who wins.</summary>
    protected override bool HasDone(Contestant who) => false;

    /// <summary>Does nothing, since only the rope decides who fails.</summary>
    protected override void GiveUp(Contestant who)
    {
    }

    public override bool ReceiveMove(Contestant who, Position to) => false;

    public override IEnumerable<Contestant> Staying => Players.Where(p => p.IsIn && p.HasPassed);

    public override double End(bool isTimeUp)
    {
        if (FindWinner() is { } winner)
        {
            // The other team fails during the cut scene.
            foreach (Contestant who in Team(winner).ToList()) Pass(who);
            return 0;
        }
        // In an exact tie, nobody passes.
        foreach (Contestant who in Running.ToList()) EliminateOnPlayground(who, KillReason.BYTIME);
        return Host.Rounds.Falls;
    }

    /// <summary>The team that has pulled farther or is the only one left; null in an exact tie.</summary>
    string? FindWinner()
    {
        if (!Team(kRight).Any()) return kLeft;
        if (!Team(kLeft).Any()) return kRight;
        if (mRopePosition == 0) return null;
        return mRopePosition > 0 ? kLeft : kRight;
    }

    public override void PlayCutScene()
    {
        List<Contestant> losers = [.. Running];
        Contestant? winner = Staying.FirstOrDefault();
        Room.Later.MoveOnAfter(Rules.CutScene / 2, LetLosersFail);

        void LetLosersFail()
        {
            foreach (Contestant loser in losers) EliminateOnPlayground(loser, KillReason.BYWINNER, winner);
        }
    }

    public override void Describe(KeyValues game) => DescribeRope(game);

    KeyValues DescribeRope(KeyValues game) =>
        game.PutObject(Game.SQUID_DATA, new KeyValues(capacity: 1).PutFloat(SquidGameData.TOW_ROPE_AT, (float)mRopePosition));

    /// <summary>Whether both teams have to hold still at the moment, which happens a few times in each round.</summary>
    bool IsFrozen()
    {
        double left = Seconds - Elapsed;
        return Rules.FreezeAt.Any(percent =>
        {
            // Clients round the percentage down, so 80 begins right below 81.
            double begins = (percent + 1) * Seconds / 100;
            return left < begins && left > begins - Rules.Freeze;
        });
    }

    /// <summary>
    /// Taps per second by which the left team is ahead. If only bots are left, the losing team gets weaker, so that equal teams don't keep the
    /// spectators waiting.
    /// </summary>
    double Lead()
    {
        double lead = AverageRate(kLeft) - AverageRate(kRight);
        return Host.IsHurried ? lead + Bots.Tires * mRopePosition : lead;
    }

    double AverageRate(string side) => Team(side).Select(RateOf).DefaultIfEmpty(0).Average();

    double RateOf(Contestant who)
    {
        if (mBots.TryGetValue(who, out var bot))
        {
            // Bots tap up to a quarter faster and slower in turn, in a cycle of seven seconds.
            double change = 0.25 * Math.Sin(Elapsed * 0.9 + bot.Phase);
            return bot.Rate * (1 + change);
        }
        // A player whose client sends nothing counts like the weakest bot, so that their team can still win.
        bool isReported = mRates.TryGetValue(who, out var reported) && Elapsed - reported.At < kRateLifetime;
        return isReported ? reported.Rate : Bots.Taps.Min();
    }
}
