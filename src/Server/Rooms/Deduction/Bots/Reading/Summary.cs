namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Combines what the clauses of one message say. Where possible, claims about the same players become a single one.</summary>
static class Summary
{
    /// <summary>Kinds of claims, the strongest first.</summary>
    static readonly SayingKind[] sByWeight =
    [
        SayingKind.Accuses, SayingKind.Contradicts, SayingKind.Doubts, SayingKind.Suspects, SayingKind.Vote, SayingKind.Answers, SayingKind.Defends,
        SayingKind.Saw, SayingKind.Skip, SayingKind.Asks, SayingKind.Talk,
    ];

    public static List<Saying> Of(List<Saying> said)
    {
        List<Saying> claims = [];
        foreach (Saying saying in said)
        {
            int same = claims.FindIndex(known => CanMerge(known, saying));
            if (same < 0) claims.Add(saying);
            else claims[same] = Merge(claims[same], saying);
        }
        PlaceSuspectsAtBody(claims);
        // Noted here, since the claims about the body may be removed below.
        string[] bodyIn = [.. claims.Where(TellsOfBody).SelectMany(claim => claim.Rooms)];
        RemoveVagueClaims(claims);
        NameSpeakerAsWitness(claims);
        // "Ida vented in the kitchen, I was there" only blames her.
        claims.RemoveAll(claim => claim.Kind == SayingKind.Answers && claims.Exists(other => IsSeenFromThere(other, claim)));
        // Only one claim gets the rooms of the body, since each claim that has them is later read as telling where the body lay. It doesn't matter which claim.
        if (claims.Count > 0 && bodyIn.Length > 0) claims[0] = claims[0] with { BodyIn = bodyIn };
        return claims;
    }

    /// <summary>Adds the victim to a suspicion about the same room: "Ida came out of the cellar, and Otto was dead there".</summary>
    static void PlaceSuspectsAtBody(List<Saying> claims)
    {
        foreach (Saying body in claims.FindAll(TellsOfBody))
        {
            int suspicion = claims.FindIndex(claim => claim.Kind == SayingKind.Suspects && claim.Rooms.Intersect(body.Rooms).Any());
            if (suspicion >= 0) claims[suspicion] = claims[suspicion] with { With = [.. claims[suspicion].With.Union(body.With)] };
        }
    }

    /// <summary>Whether the claim tells only where a victim lay.</summary>
    static bool TellsOfBody(Saying claim) => claim is { Kind: SayingKind.Saw, Whom.Length: 0, With.Length: > 0 };

    /// <summary>
    /// Removes vague claims and questions if another claim is clear: in "Ida did it, who else?", the question says nothing new. "Who was in the kitchen?"
    /// stays, since it wants an answer.
    /// </summary>
    static void RemoveVagueClaims(List<Saying> claims)
    {
        bool hasClearClaim = claims.Exists(claim => claim.Kind != SayingKind.Asks && (claim.Whom.Length > 0 || claim.Kind == SayingKind.Skip));
        if (!hasClearClaim) return;
        claims.RemoveAll(claim => claim is { Whom: [], Asked: null, Query: not Query.Room, Kind: SayingKind.Asks or SayingKind.Vote or SayingKind.Saw });
    }

    /// <summary>
    /// If the speaker defends players and claims to have been with them, makes the speaker their witness and removes the separate alibi: "it isn't Ida, I was
    /// next to her".
    /// </summary>
    static void NameSpeakerAsWitness(List<Saying> claims)
    {
        int alibi = claims.FindIndex(claim => claim is { Kind: SayingKind.Answers, Rooms.Length: 0, With.Length: > 0 });
        if (alibi < 0) return;
        int defence = claims.FindIndex(claim => claim.Kind == SayingKind.Defends && claim.Whom.ToHashSet().SetEquals(claims[alibi].With));
        if (defence < 0) return;
        // An alibi is about the speaker.
        TablePlayer[] speaker = claims[alibi].Whom;
        claims[defence] = claims[defence] with { With = [.. claims[defence].With.Union(speaker)] };
        claims.RemoveAt(alibi);
    }

    /// <summary>Whether the speaker says where they were only to back up the blame: "Ida vented in the kitchen, I was there".</summary>
    static bool IsSeenFromThere(Saying blame, Saying whereabouts)
    {
        if (blame.Kind is not (SayingKind.Contradicts or SayingKind.Accuses)) return false;
        return blame.Rooms.Intersect(whereabouts.Rooms).Any() || blame.Whom.Intersect(whereabouts.With).Any();
    }

    /// <summary>Whether two claims are about the same players, and say nothing that must be kept apart.</summary>
    static bool CanMerge(Saying one, Saying other)
    {
        bool areAboutSame = one.Whom.ToHashSet().SetEquals(other.Whom);
        if (!areAboutSame || IsNextStop(one, other)) return false;
        // "Ida did it, it was Ida"
        if (one.Kind == other.Kind) return true;
        // "Ida was in the kitchen, she did it", but not "who was it? Skip"
        bool namesSomebody = one.Whom.Length > 0;
        return namesSomebody && !IsApart(one, other) && !IsApart(other, one);
    }

    /// <summary>Whether the claims must be kept apart.</summary>
    static bool IsApart(Saying one, Saying other) => one.Kind switch
    {
        // "Ida was in the kitchen. Where were you, Ida?"
        SayingKind.Asks => other.Kind is SayingKind.Saw or SayingKind.Contradicts,
        // "Ida wasn't in the garden, she was in the kitchen"
        SayingKind.Contradicts => other.Kind is SayingKind.Saw or SayingKind.Defends or SayingKind.Answers,
        _ => false,
    };

    /// <summary>Whether the speaker goes on to another room: "with Ida in the garden, then alone in the cellar".</summary>
    static bool IsNextStop(Saying one, Saying other)
    {
        if (one.Kind != SayingKind.Answers || other.Kind != SayingKind.Answers) return false;
        return one.Rooms.Length > 0 && other.Rooms.Length > 0 && !one.Rooms.Intersect(other.Rooms).Any();
    }

    static Saying Merge(Saying one, Saying other)
    {
        bool isFirstStronger = Array.IndexOf(sByWeight, one.Kind) <= Array.IndexOf(sByWeight, other.Kind);
        var (stronger, weaker) = isFirstStronger ? (one, other) : (other, one);
        Saying merged = stronger with { Rooms = [.. one.Rooms.Union(other.Rooms)], With = [.. one.With.Union(other.With).Except(one.Whom)] };
        // "Ida, where were you? Who did you see?" asks for an answer to the last question.
        bool asksTwice = one.Kind == SayingKind.Asks && other is { Kind: SayingKind.Asks, Query: not Query.None };
        if (asksTwice) return merged with { Asked = other.Asked, Query = other.Query };
        // "Ida is so quiet. Where were you, Ida?" blames and asks.
        bool blamesAndAsks = stronger.Kind == SayingKind.Suspects && weaker.Kind == SayingKind.Asks;
        return blamesAndAsks ? merged with { Asked = weaker.Asked, Query = weaker.Query } : merged;
    }
}
