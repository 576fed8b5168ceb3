using System.Numerics;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that plays a hider: does tasks, flees from seekers in sight, and hides.</summary>
sealed class Hider(HideBots crowd, Suspect me) : Fugitive(crowd.Match, me)
{
    /// <summary>Least distance from a seeker at which the bot slips into a hiding place, in world units.</summary>
    const float kSafeDistance = 6;

    readonly HideMatch mMatch = crowd.Match;
    bool mIsWorking, mHasBegun;

    /// <summary>Rules by which the bot plays. A test gives other rules to a single bot, to see how well it does with them.</summary>
    public HideBotRules.BotRules Rules { get; set; } = crowd.Rules;

    HidingPlaces Places => mMatch.Places;
    bool IsHidden => Places.Of(Me) is not null;

    protected override IEnumerable<Suspect> Hunters => mMatch.Devils.Where(devil => !mMatch.Rests(devil));
    protected override double Attention => mIsWorking ? Rules.NoticesAtWork : Rules.Notices;
    protected override bool IsOutOfReach => IsHidden;

    protected override IEnumerable<WaitFor> NextPlan()
    {
        IsFleeing = mIsWorking = false;
        // At first, while the seekers count, everybody runs to hide.
        bool isFirst = !mHasBegun && mMatch.Devils.All(mMatch.Rests);
        mHasBegun = true;
        bool wantsToHide = isFirst || Chance.NextDouble() < Rules.Hides;
        float within = isFirst ? 60 : 25;
        if (wantsToHide && FreePlace(within) is { } place) return GoAndHide(place);
        if (NextChore() is not { } chore) return Stroll();
        mIsWorking = true;
        return Work(chore, Rules.TaskSeconds);
    }

    protected override IEnumerable<WaitFor>? Vanish()
    {
        if (Vector2.Distance(Danger, Me.Place) <= kSafeDistance) return null;
        return FreePlace(within: 7) is { } place ? GoAndHide(place) : null;
    }

    /// <summary>A free hiding place within a distance, in world units; null if there is none or if the bot may not hide again yet.</summary>
    HidingPlace? FreePlace(float within)
    {
        if (!Places.MayHide(Me)) return null;
        // Hiders know which places are taken.
        return Places.All
            .Where(place => place.Occupant is null && !Places.IsSearched(place) && Vector2.Distance(place.Exit, Me.Place) < within)
            // As long as the bot has noticed no seeker, Danger is the default value.
            .Where(place => Danger == default || Vector2.Distance(place.Exit, Danger) > kSafeDistance)
            .OrderBy(_ => Chance.Next())
            .FirstOrDefault();
    }

    /// <summary>Goes to a hiding place, stays inside for a while and comes out again.</summary>
    public IEnumerable<WaitFor> GoAndHide(HidingPlace place)
    {
        Vector2 entrance = mMatch.Map.Walk.Nearest(place.Exit, within: 2, reachableFrom: Me.Place) ?? place.Exit;
        foreach (WaitFor pause in Walk(entrance)) yield return pause;
        if (!Places.Enter(Me, place)) yield break;
        IsFleeing = false;
        TimeSpan stay = TimeSpan.FromSeconds(Between(Rules.StaysHidden));
        DateTimeOffset until = mMatch.Now + stay;
        while (IsHidden && (mMatch.Now < until || mMatch.Devils.Any(devil => mMatch.Eyes.Sees(Me, devil))))
        {
            // The stay doesn't begin as long as all seekers have to stand still, as they do while counting.
            if (mMatch.Devils.All(mMatch.Rests)) until = mMatch.Now + stay;
            yield return WaitFor.NextThought;
        }
        // During a search, nobody can come out.
        while (IsHidden)
        {
            bool isOut = Places.Leave(Me);
            if (isOut) break;
            yield return WaitFor.NextThought;
        }
        // Hiding and coming out have moved the bot.
        Legs.PutAt(Me.Place);
    }
}
