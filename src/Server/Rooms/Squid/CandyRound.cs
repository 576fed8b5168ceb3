using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>The round in which players cut a shape out of a biscuit without cracking it.</summary>
public sealed class CandyRound(IRoundHost host, IEnumerable<Contestant> players) : Round(host, players, SquidGameType.HONEYCOMB)
{
    /// <summary>When each bot is finished, in seconds of carving, and whether its biscuit cracks.</summary>
    readonly Dictionary<Contestant, (double At, bool Cracks)> mBots = [];

    /// <summary>Seconds for which the bots have carved. They count faster while the bots hurry.</summary>
    double mCarvingTime;

    RoundRules.CandyRules Rules => Host.Rounds.Candy;
    ContestantRules.CandyRules Bots => Host.Bots.Candy;

    /// <summary>True if there were more players than places, but so many are out by now that all others may stay.</summary>
    bool IsDecided => Players.Count > Host.Places && Players.Count(p => p.IsIn) <= Host.Places;
    public override double ExtraPreparation => Rules.Choice;
    public override bool IsOver => base.IsOver || IsDecided;

    public override void PutAtStart()
    {
        Vector2[] places = Stage.Spawns["SpawnPos"];
        foreach (var (index, who) in Players.Index())
        {
            who.Stand(InWorld(places[index % places.Length]), Pose.Stands);
            who.Shape = DrawShape();
            // Players' own clients report the shape. For bots, the room does it.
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
        mCarvingTime += RoomLoop.Step.TotalSeconds / BotTimeFactor;
        foreach (var (bot, (at, cracks)) in mBots)
        {
            // If several bots finish in the same step, the first one may already end the round.
            if (IsOver) break;
            if (!IsStillPlaying(bot) || mCarvingTime < at) continue;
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
        if (command != RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA) return base.Receive(sender, command, data);
        int? percent = data.GetObject(RequestKeys.CUSTOM_DATA)?.GetInt(PlayerCustomData.HONEYCOMB_PERCENT);
        // Returning true keeps the room from passing the message on. So the others learn of a finished shape only once the room has let the player pass.
        return percent == PlayerCustomData.HONEYCOMB_WHOLE && !sender.HasPassed;
    }

    /// <summary>True once so much time has passed that a player can have cut out the shape.</summary>
    protected override bool HasDone(Contestant who) => Elapsed >= Rules.Least;

    public override bool ReceiveMove(Contestant who, Position to) => ReceiveMoveIfDone(who, to);

    public override double End(bool isTimeUp)
    {
        if (!IsDecided) return base.End(isTimeUp);
        // Nobody else has to go, so the remaining players pass and are paid for it.
        foreach (Contestant who in Running.ToList()) Pass(who);
        // Clients need no time to show who has failed.
        return 0;
    }

    public override void Describe(KeyValues game) => game.PutObject(Game.SQUID_DATA, new KeyValues(capacity: 1)
        .PutInts(SquidGameData.HONEYCOMB_DATA, [.. Players.Select(p => (int)p.Shape)]));

    HoneycombShape DrawShape()
    {
        int lot = Chance.Next(Rules.Shapes.Values.Sum());
        foreach (var (shape, weight) in Rules.Shapes)
        {
            lot -= weight;
            if (lot < 0) return Enum.Parse<HoneycombShape>(shape);
        }
        // Reached only if all weights are 0.
        return HoneycombShape.CIRCLE;
    }
}
