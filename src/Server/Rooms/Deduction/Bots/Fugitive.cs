using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot that is hunted: keeps away from whom it sees.</summary>
abstract class Fugitive(DeductionMatch match, Suspect me) : Bot(match, me)
{
    /// <summary>Seconds after which nobody seems to be behind him any more.</summary>
    const double kCalmsDown = 2.5;

    /// <summary>Hunters farther off than this don't bother him: however far he sees, he has work to do.</summary>
    const float kDanger = 10;

    readonly List<Vector2> mWay = [];
    DateTimeOffset mLastSeen = DateTimeOffset.MinValue;

    /// <summary>Where the hunter was last.</summary>
    protected Vector2 Danger { get; private set; }
    public bool IsFleeing { get; protected set; }
    protected double SecondsUnseen => (Round.Now - mLastSeen).TotalSeconds;

    /// <summary>The hunters who could catch him now.</summary>
    protected abstract IEnumerable<Suspect> Hunters { get; }

    /// <summary>Chance to look round, each quarter of a second.</summary>
    protected abstract double Attention { get; }
    protected virtual bool IsOutOfReach => false;

    /// <summary>On the run and out of sight: something better than running on?</summary>
    protected virtual IEnumerable<bool>? Vanish() => null;

    protected override void Notice()
    {
        if (IsOutOfReach) return;
        Suspect? hunter = Hunters.Where(h => Vector2.Distance(h.Place, Me.Place) < kDanger && Round.Eyes.Sees(Me, h))
            .MinBy(h => Vector2.DistanceSquared(h.Place, Me.Place));
        if (hunter is null || (SecondsUnseen > 3 && Chance.NextDouble() > Attention)) return;
        (mLastSeen, Danger) = (Round.Now, hunter.Place);
        if (IsFleeing) return;
        IsFleeing = true;
        CallPet();
        Do(Flee());
    }

    IEnumerable<bool> Flee()
    {
        while (SecondsUnseen < kCalmsDown)
        {
            Legs.GoTo(Refuge());
            while (Legs.IsWalking && !IsCutOff())
            {
                if (SecondsUnseen > 0.6 && Vanish() is { } trick)
                {
                    foreach (bool step in trick) yield return step;
                    yield break;
                }
                yield return true;
            }
            yield return true;
        }
        IsFleeing = false;
    }

    /// <summary>He runs straight into somebody's arms.</summary>
    bool IsCutOff()
    {
        Vector2 way = Legs.Heading - Me.Place, danger = Danger - Me.Place;
        return SecondsUnseen < 0.5 && danger.Length() < 7 && Vector2.Dot(way, danger) > 0.5f * way.Length() * danger.Length();
    }

    /// <summary>Some room whose way does not lead past the danger.</summary>
    Vector2 Refuge()
    {
        Vector2 best = Me.Place;
        float most = float.MinValue;
        for (int tries = 0; tries < 6; tries++)
        {
            DisplayRoomNameScript room = Round.Map.Rooms[Chance.Next(Round.Map.Rooms.Length)];
            if (Legs.Map.Walk.Find(Me.Place, room.Icons, mWay) == PathKind.None) continue;
            float worth = WorthOfWay();
            if (worth <= most) continue;
            most = worth;
            best = mWay[^1];
        }
        return best;
    }

    /// <summary>How far it leads, and how far from the danger it keeps.</summary>
    float WorthOfWay()
    {
        float now = Vector2.Distance(Me.Place, Danger), nearest = float.MaxValue, length = 0;
        for (int i = 1; i < mWay.Count; i++)
        {
            Vector2 way = mWay[i] - mWay[i - 1];
            float part = way.Length();
            if (part < 0.01f) continue;
            float at = Math.Clamp(Vector2.Dot(Danger - mWay[i - 1], way) / (part * part), 0, 1);
            // Who is far along his way by then has less to fear.
            nearest = Math.Min(nearest, Vector2.Distance(Danger, mWay[i - 1] + way * at) + 0.3f * (length + at * part));
            length += part;
        }
        return 4 * Math.Min(nearest, now + 1) + Math.Min(length, 30) * 0.5f + Vector2.Distance(mWay[^1], Danger) * 0.3f;
    }
}
