using System.Text.Json;

namespace Server;

/// <summary>All events and the lists to sign up on.</summary>
/// <param name="RushTrophies">How many times the trophies a match of the "rush" rules brings.</param>
public sealed record EventRules(IReadOnlyList<GameEvent> Events, IReadOnlyList<SignUpList> PreRegistration, int RushTrophies);

/// <summary>One event. `Days` count from the first start of the server; the second is null when it has no end.</summary>
/// <param name="Data">What the client shows and reads; the server reads its fee.</param>
/// <param name="Rules">The table that its matches are played by.</param>
public sealed record GameEvent(
    string Id,
    int Type,
    string Title,
    IReadOnlyList<string> Description,
    EventDoor Eligibility,
    string TournamentId,
    JsonElement Data,
    IReadOnlyList<int?> Days,
    string Rules)
{
    /// <summary>What the first win in it pays.</summary>
    public IReadOnlyList<Price> Prizes => Data.TryGetProperty("rew", out var prizes) ? GameContent.As<List<Price>>(prizes, Id) : [];

    public Price? Fee => Data.TryGetProperty("fee", out var fee) ? GameContent.As<Price>(fee, Id) : null;
}

/// <summary>Who may take part: 0 everybody, 1 those on the sign-up list `Id`.</summary>
public sealed record EventDoor(int Type, string Id);

/// <summary>A list to sign up on for an event.</summary>
/// <param name="ApproveAfter">Seconds between signing up and being let in.</param>
public sealed record SignUpList(string Id, string Event, string Title, int ApproveAfter, int Places);
