using System.Text.Json.Nodes;
using Api;
using Protocol.Rooms;
using Server.Rooms;

namespace Server;

/// <summary>When each event runs, and whom it lets in.</summary>
public sealed class Events(EventRules rules, Seasons seasons)
{
    public EventRules Rules { get; } = rules;

    public long FirstDay => seasons.FirstDay;

    public IEnumerable<EventEntry> All => Rules.Events.Select(Describe);

    public GameEvent? Find(string id) => Rules.Events.FirstOrDefault(entry => entry.Id == id);

    public bool IsRunning(GameEvent entry, long now) => StartOf(entry) <= now && (EndOf(entry) < 0 || now < EndOf(entry));

    /// <summary>Rooms ask this before they take somebody in. Testers see what is coming.</summary>
    public bool LetsIn(Account account, GameRecord game, string eventId, long now)
    {
        if (Find(eventId) is not { } entry)
            return true;
        var isOpen = IsRunning(entry, now) || (account.IsTester && now < StartOf(entry));
        return isOpen && (entry.Eligibility.Type == 0 || game.Approved.Contains(entry.Eligibility.Id)) && (entry.Fee is not { } fee || game.Coins(fee.Currency) >= fee.Amount);
    }

    public long StartOf(GameEvent entry) => seasons.FirstDay + (long)entry.Days[0]!.Value * Seasons.kDay;

    /// <summary>A negative end means that there is none.</summary>
    public long EndOf(GameEvent entry) => entry.Days[1] is { } day ? seasons.FirstDay + (long)day * Seasons.kDay : -1;

    public EventEntry Describe(GameEvent entry) => new()
    {
        Id = entry.Id,
        Type = entry.Type,
        Title = entry.Title,
        Description = new MultiLineText { Text = { entry.Description } },
        StartTime = StartOf(entry),
        EndTime = EndOf(entry),
        TournamentId = entry.TournamentId,
        DataAsJson = LookOf(entry),
        Eligibility = new EventEligibility { EventEligibilityType = (EventEligibilityType)entry.Eligibility.Type, EventEligibilityTypeId = entry.Eligibility.Id },
    };

    /// <summary>What nobody can play yet is announced, with builders before it.</summary>
    static string LookOf(GameEvent entry)
    {
        if (GameModes.IsPlayable((GameMode)entry.Data.GetProperty("mode").GetInt32())) return entry.Data.GetRawText();
        JsonObject look = JsonObject.Create(entry.Data)!;
        look["grey_out"] = true;
        return look.ToJsonString();
    }
}
