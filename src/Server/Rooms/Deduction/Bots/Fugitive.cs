using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for bots that are hunted: they flee from hunters in sight.</summary>
abstract class Fugitive(DeductionMatch match, Suspect me) : Bot(match, me)
{
    /// <summary>Seconds without a hunter in sight after which the bot stops fleeing.</summary>
    const double kCalmDownTime = 2.5;

    /// <summary>Distance beyond which the bot ignores hunters, in world units. It may see much farther, but also has tasks to do.</summary>
    const float kDangerDistance = 10;

    /// <summary>Distance within which the bot doesn't run past a hunter, in world units.</summary>
    const float kCutOffDistance = 7;

    /// <summary>Seconds without a hunter in sight after which the bot may hide.</summary>
    const double kHideDelay = 0.6;

    /// <summary>
    /// Weights for rating a way to a refuge: of the distance that the way keeps from the hunter, of its length, and of the distance between its end and the
    /// hunter.
    /// </summary>
    const float kSafetyWeight = 4, kLengthWeight = 0.5f, kEndWeight = 0.3f;

    /// <summary>
    /// When a way is rated, each unit that the bot has to walk to a point of it counts as this much more distance between that point and the hunter. A hunter
    /// near a point that the bot reaches late is less dangerous.
    /// </summary>
    const float kLaterBonus = 0.3f;

    /// <summary>Length beyond which a longer way to a refuge is no better, in world units.</summary>
    const float kMaxCountedLength = 30;

    /// <summary>The way that <see cref="Refuge"/> has found last. The list is used again for each search.</summary>
    readonly List<Vector2> mWay = [];
    DateTimeOffset mLastSeen = DateTimeOffset.MinValue;

    /// <summary>Where the bot has last noticed a hunter; the default value as long as it has noticed none.</summary>
    protected Vector2 Danger { get; private set; }
    public bool IsFleeing { get; protected set; }

    /// <summary>Seconds since the bot last noticed a hunter.</summary>
    protected double SecondsUnseen => (Round.Now - mLastSeen).TotalSeconds;

    /// <summary>Hunters from whom the bot flees if it sees them.</summary>
    protected abstract IEnumerable<Suspect> Hunters { get; }

    /// <summary>Chance that the bot notices a hunter in sight, each quarter of a second.</summary>
    protected abstract double Attention { get; }
    protected virtual bool IsOutOfReach => false;

    /// <summary>A better plan than running on while the hunter is out of sight, such as hiding; null if there is none.</summary>
    protected virtual IEnumerable<WaitFor>? Vanish() => null;

    protected override void Notice()
    {
        if (IsOutOfReach) return;
        Suspect? hunter = Hunters.Where(h => Vector2.Distance(h.Place, Me.Place) < kDangerDistance && Round.Eyes.Sees(Me, h))
            .MinBy(h => Vector2.DistanceSquared(h.Place, Me.Place));
        if (hunter is null) return;
        // A hunter who was in sight a moment ago is noticed at once.
        if (SecondsUnseen > 3 && Chance.NextDouble() > Attention) return;
        mLastSeen = Round.Now;
        Danger = hunter.Place;
        if (IsFleeing) return;
        IsFleeing = true;
        UsePetPower();
        Do(Flee());
        OnScared(hunter);
    }

    /// <summary>Called when the bot has begun to flee from a hunter.</summary>
    protected virtual void OnScared(Suspect hunter) { }

    /// <summary>Runs from refuge to refuge until the bot has calmed down.</summary>
    IEnumerable<WaitFor> Flee()
    {
        while (SecondsUnseen < kCalmDownTime)
        {
            Legs.GoTo(Refuge());
            while (Legs.IsWalking && !IsCutOff())
            {
                if (SecondsUnseen > kHideDelay && Vanish() is { } trick)
                {
                    foreach (WaitFor pause in trick) yield return pause;
                    // A bot that could hide has already reset this. It is still set if hiding has failed, for example because somebody else has taken the
                    // hiding place.
                    IsFleeing = false;
                    yield break;
                }
                yield return WaitFor.NextThought;
            }
            yield return WaitFor.NextThought;
        }
        IsFleeing = false;
    }

    /// <summary>Whether the bot is running towards a hunter who is near and was seen just now.</summary>
    bool IsCutOff()
    {
        if (SecondsUnseen >= 0.5) return false;
        Vector2 way = Legs.Heading - Me.Place;
        Vector2 danger = Danger - Me.Place;
        // Within 60° of the direction in which the hunter is.
        bool isTowardsDanger = Vector2.Dot(way, danger) > 0.5f * way.Length() * danger.Length();
        return danger.Length() < kCutOffDistance && isTowardsDanger;
    }

    /// <summary>Chooses a room to flee to, by the way that is safest from the hunter. Returns the bot's own position if none is found.</summary>
    Vector2 Refuge()
    {
        Vector2 best = Me.Place;
        float bestWorth = float.MinValue;
        for (int tries = 0; tries < 6; tries++)
        {
            DisplayRoomNameScript room = Round.Map.Rooms[Chance.Next(Round.Map.Rooms.Length)];
            // Near the middle of the room, where map screens show its icons.
            if (Legs.Map.Walk.Find(Me.Place, room.Icons, mWay) == PathKind.None) continue;
            float worth = RateWay(mWay);
            if (worth <= bestWorth) continue;
            bestWorth = worth;
            best = mWay[^1];
        }
        return best;
    }

    /// <summary>Rates a way: the longer it is and the farther it keeps from the hunter, the better.</summary>
    float RateWay(List<Vector2> way)
    {
        // Without this limit, a way of no length would count as endlessly far from the hunter.
        float safety = Vector2.Distance(Me.Place, Danger) + 1;
        float length = 0;
        for (int i = 1; i < way.Count; i++)
        {
            Vector2 start = way[i - 1];
            Vector2 part = way[i] - start;
            float partLength = part.Length();
            if (partLength < 0.01f) continue;
            // Where this part of the way comes nearest to the hunter, from 0 at its start to 1 at its end.
            float share = Math.Clamp(Vector2.Dot(Danger - start, part) / (partLength * partLength), 0, 1);
            float distance = Vector2.Distance(Danger, start + part * share);
            float walkedUntilThere = length + share * partLength;
            safety = Math.Min(safety, distance + kLaterBonus * walkedUntilThere);
            length += partLength;
        }
        float countedLength = Math.Min(length, kMaxCountedLength);
        float distanceAtEnd = Vector2.Distance(way[^1], Danger);
        return kSafetyWeight * safety + kLengthWeight * countedLength + kEndWeight * distanceAtEnd;
    }
}
