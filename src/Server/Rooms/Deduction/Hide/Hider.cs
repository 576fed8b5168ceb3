using System.Numerics;
using Maps;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that is looked for: works where nobody is, runs from whom it sees, and hides out of sight.</summary>
sealed class Hider(Seekers crowd, Suspect me) : Bot(crowd.Match, me)
{
    /// <summary>How near somebody may come who is not running after him.</summary>
    const float kClose = 6;

    readonly HideMatch mMatch = crowd.Match;
    readonly List<Vector2> mWay = [];
    DateTimeOffset mLastSeen = DateTimeOffset.MinValue;
    Vector2 mDanger;
    bool mIsFleeing, mIsBusy, mHasHidden;

    HidingPlaces Places => mMatch.Places;
    bool IsHidden => Places.Of(Me) is not null;

    protected override IEnumerable<bool> NextPlan()
    {
        mIsFleeing = mIsBusy = false;
        // At first everybody runs to get out of sight.
        bool isFirst = !mHasHidden && mMatch.Devils.All(mMatch.Rests);
        mHasHidden = true;
        if (isFirst || Chance.NextDouble() < crowd.Rules.Hides)
            if (FreePlace(isFirst ? 60 : 25) is { } place) return GoAndHide(place);
        return NextChore() is { } chore ? Toil(chore) : Stroll();
    }

    protected override void Notice()
    {
        if (IsHidden) return;
        Suspect? seeker = mMatch.Devils.Where(devil => !mMatch.Rests(devil) && mMatch.Eyes.Sees(Me, devil))
            .MinBy(devil => Vector2.DistanceSquared(devil.Place, Me.Place));
        if (seeker is null) return;
        bool isAware = (mMatch.Now - mLastSeen).TotalSeconds < 3;
        if (!isAware && Chance.NextDouble() > (mIsBusy ? crowd.Rules.NoticesAtWork : crowd.Rules.Notices)) return;
        (mLastSeen, mDanger) = (mMatch.Now, seeker.Place);
        if (mIsFleeing) return;
        mIsFleeing = true;
        Do(Flee());
    }

    IEnumerable<bool> Toil(Chore chore)
    {
        mIsBusy = true;
        return Work(chore, crowd.Rules.TaskSeconds);
    }

    IEnumerable<bool> Flee()
    {
        while ((mMatch.Now - mLastSeen).TotalSeconds < 2.5)
        {
            Legs.GoTo(Refuge());
            while (Legs.IsWalking && !IsCutOff())
            {
                bool isUnseen = (mMatch.Now - mLastSeen).TotalSeconds > 0.6;
                if (isUnseen && FreePlace(7) is { } place && Vector2.Distance(mDanger, Me.Place) > kClose)
                {
                    foreach (bool step in GoAndHide(place)) yield return step;
                    yield break;
                }
                yield return true;
            }
            yield return true;
        }
        mIsFleeing = false;
    }

    /// <summary>He runs straight into somebody's arms.</summary>
    bool IsCutOff()
    {
        Vector2 way = Legs.Heading - Me.Place, danger = mDanger - Me.Place;
        return (mMatch.Now - mLastSeen).TotalSeconds < 0.5 && danger.Length() < 7 && Vector2.Dot(way, danger) > 0.5f * way.Length() * danger.Length();
    }

    /// <summary>Some room whose way does not lead past the danger.</summary>
    Vector2 Refuge()
    {
        Vector2 best = Me.Place;
        float most = float.MinValue;
        for (int tries = 0; tries < 6; tries++)
        {
            MapRoom room = mMatch.Map.Rooms[Chance.Next(mMatch.Map.Rooms.Length)];
            if (mMatch.Map.Walk.Find(Me.Place, room.Icons, mWay) == PathKind.None) continue;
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
        float now = Vector2.Distance(Me.Place, mDanger), nearest = float.MaxValue, length = 0;
        for (int i = 1; i < mWay.Count; i++)
        {
            Vector2 way = mWay[i] - mWay[i - 1];
            float part = way.Length();
            if (part < 0.01f) continue;
            float at = Math.Clamp(Vector2.Dot(mDanger - mWay[i - 1], way) / (part * part), 0, 1);
            // Who is far along his way by then has less to fear.
            nearest = Math.Min(nearest, Vector2.Distance(mDanger, mWay[i - 1] + way * at) + 0.3f * (length + at * part));
            length += part;
        }
        return 4 * Math.Min(nearest, now + 1) + Math.Min(length, 30) * 0.5f + Vector2.Distance(mWay[^1], mDanger) * 0.3f;
    }

    /// <summary>Those who are looked for know which places are taken.</summary>
    HidingPlace? FreePlace(float within) => !Places.MayHide(Me) ? null : Places.All
        .Where(place => place.Occupant is null && !Places.IsSearched(place) && Vector2.Distance(place.Exit, Me.Place) < within)
        .Where(place => Vector2.Distance(place.Exit, mDanger) > kClose || mDanger == default)
        .OrderBy(_ => Chance.Next()).FirstOrDefault();

    IEnumerable<bool> GoAndHide(HidingPlace place)
    {
        foreach (bool step in Walk(mMatch.Map.Walk.Nearest(place.Exit, 2, Me.Place) ?? place.Exit)) yield return step;
        if (!Places.Enter(Me, place)) yield break;
        mIsFleeing = false;
        DateTimeOffset until = mMatch.Now + TimeSpan.FromSeconds(Between(crowd.Rules.StaysHidden));
        while (IsHidden && (mMatch.Now < until || mMatch.Devils.Any(devil => mMatch.Eyes.Sees(Me, devil)))) yield return true;
        while (IsHidden && !Places.Leave(Me)) yield return true;
        Legs.PutAt(Me.Place);
    }
}
