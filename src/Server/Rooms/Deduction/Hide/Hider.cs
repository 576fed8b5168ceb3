using System.Numerics;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that is looked for: works where nobody is, runs from whom it sees, and hides out of sight.</summary>
sealed class Hider(Seekers crowd, Suspect me) : Fugitive(crowd.Match, me)
{
    /// <summary>How near somebody may be while he slips in.</summary>
    const float kClose = 6;

    readonly HideMatch mMatch = crowd.Match;
    bool mIsBusy, mHasHidden;

    /// <summary>By which he plays. A test gives one bot others, to see how far he gets with them.</summary>
    public SeekersRules.BotRules Rules { get; set; } = crowd.Rules;

    HidingPlaces Places => mMatch.Places;
    bool IsHidden => Places.Of(Me) is not null;

    protected override IEnumerable<Suspect> Hunters => mMatch.Devils.Where(devil => !mMatch.Rests(devil));
    protected override double Attention => mIsBusy ? Rules.NoticesAtWork : Rules.Notices;
    protected override bool IsOutOfReach => IsHidden;

    protected override IEnumerable<bool> NextPlan()
    {
        IsFleeing = mIsBusy = false;
        // At first everybody runs to get out of sight.
        bool isFirst = !mHasHidden && mMatch.Devils.All(mMatch.Rests);
        mHasHidden = true;
        if ((isFirst || Chance.NextDouble() < Rules.Hides) && FreePlace(isFirst ? 60 : 25) is { } place) return GoAndHide(place);
        if (NextChore() is not { } chore) return Stroll();
        mIsBusy = true;
        return Work(chore, Rules.TaskSeconds);
    }

    protected override IEnumerable<bool>? Vanish() => Vector2.Distance(Danger, Me.Place) > kClose && FreePlace(7) is { } place ? GoAndHide(place) : null;

    /// <summary>Those who are looked for know which places are taken.</summary>
    HidingPlace? FreePlace(float within) => !Places.MayHide(Me) ? null : Places.All
        .Where(place => place.Occupant is null && !Places.IsSearched(place) && Vector2.Distance(place.Exit, Me.Place) < within)
        .Where(place => Vector2.Distance(place.Exit, Danger) > kClose || Danger == default)
        .OrderBy(_ => Chance.Next()).FirstOrDefault();

    public IEnumerable<bool> GoAndHide(HidingPlace place)
    {
        foreach (bool step in Walk(mMatch.Map.Walk.Nearest(place.Exit, 2, Me.Place) ?? place.Exit)) yield return step;
        if (!Places.Enter(Me, place)) yield break;
        IsFleeing = false;
        TimeSpan stay = TimeSpan.FromSeconds(Between(Rules.StaysHidden));
        DateTimeOffset until = mMatch.Now + stay;
        while (IsHidden && (mMatch.Now < until || mMatch.Devils.Any(devil => mMatch.Eyes.Sees(Me, devil))))
        {
            // while they count, nobody has yet looked for him
            if (mMatch.Devils.All(mMatch.Rests)) until = mMatch.Now + stay;
            yield return true;
        }
        while (IsHidden && !Places.Leave(Me)) yield return true;
        Legs.PutAt(Me.Place);
    }
}
