using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>Everybody cuts a shape out of a biscuit. It must not crack, and the first are enough.</summary>
public sealed class CandyRound(IRoundHost host, IEnumerable<Contestant> players) : Round(host, players, SquidGameType.HONEYCOMB)
{
    /// <summary>How each bot will fare, and when.</summary>
    readonly Dictionary<Contestant, (double At, bool Cracks)> mBots = [];

    /// <summary>Seconds that the bots have carved. In haste they get more done in each.</summary>
    double mCarved;

    RoundRules.CandyRules Rules => Host.Rounds.Candy;
    ContestantRules.CandyRules Bots => Host.Bots.Candy;

    /// <summary>So many have dropped out that all others may stay.</summary>
    bool IsDecided => Players.Count > Host.Places && Players.Count(p => p.IsIn) <= Host.Places;
    public override double Ponders => Rules.Choice;
    public override bool IsOver => base.IsOver || IsDecided;

    public override void PutAtStart()
    {
        Vector2[] places = Stage.Spawns["SpawnPos"];
        foreach (var (index, who) in Players.Index())
        {
            who.Stand(InWorld(places[index % places.Length]), Pose.Stands);
            who.Shape = Draw();
            if (!who.IsBot) continue;
            who.Seat.CustomData = new PlayerCustomData { HoneyCombShapeID = (int)who.Shape }.ToSFS();
            mBots[who] = (Between(Bots.Seconds), Chance.NextDouble() < Bots.Fails);
        }
    }

    public override void Begin()
    {
        base.Begin();
        foreach (Contestant bot in mBots.Keys) bot.Stand(bot.Place, Pose.Carves);
    }

    public override void Step()
    {
        mCarved += RoomLoop.Step.TotalSeconds / Haste;
        foreach (var (bot, (at, cracks)) in mBots)
        {
            // Two may be done at the same time, and the first are enough.
            if (IsOver) break;
            if (!IsAtIt(bot) || mCarved < at) continue;
            Tell(bot, new PlayerCustomData
            {
                HoneyCombShapeID = (int)bot.Shape,
                HoneyCombPercent = cracks ? PlayerCustomData.HONEYCOMB_CRACKED : PlayerCustomData.HONEYCOMB_WHOLE,
                IsEliminatedCurrentGame = cracks
            });
            if (cracks)
            {
                bot.Stand(bot.Place, Pose.Stands);
                Lose(bot, KillReason.BYSELF);
            }
            else
            {
                bot.Stand(bot.Place, Pose.Cheers);
                Pass(bot);
            }
        }
    }

    public override bool Receive(Contestant sender, string command, KeyValues data)
    {
        if (command == RoomSendCommands.FAIL_TASK)
        {
            if (!sender.HasPassed) Lose(sender, KillReason.BYSELF);
            return true;
        }
        // The others must not read of a whole biscuit that nobody has cut out.
        if (command != RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA) return base.Receive(sender, command, data);
        int? percent = data.GetObject(RequestKeys.CUSTOM_DATA)?.GetInt(PlayerCustomData.HONEYCOMB_PERCENT);
        return percent == PlayerCustomData.HONEYCOMB_WHOLE && !sender.HasPassed;
    }

    protected override bool HasDone(Contestant who) => Passed >= Rules.Least;

    public override bool LetsMove(Contestant who, Position to) => LetsStroll(who, to);

    public override double End(bool isTimeUp)
    {
        if (!IsDecided) return base.End(isTimeUp);
        // Nobody else has to go, so these have got through, and are paid for it.
        foreach (Contestant who in Running.ToList()) Pass(who);
        return 0;
    }

    public override void Describe(KeyValues game) => game.PutObject(Game.SQUID_DATA, new KeyValues(1)
        .PutInts(SquidGameData.HONEYCOMB_DATA, [.. Players.Select(p => (int)p.Shape)]));

    HoneycombShape Draw()
    {
        int lot = Chance.Next(Rules.Shapes.Values.Sum());
        foreach (var (shape, weight) in Rules.Shapes)
            if ((lot -= weight) < 0) return Enum.Parse<HoneycombShape>(shape);
        return HoneycombShape.CIRCLE;
    }
}
