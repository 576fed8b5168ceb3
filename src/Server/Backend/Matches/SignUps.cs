using Api;

namespace Server;

/// <summary>Lists on which players sign up for an event, to be let in later.</summary>
public sealed class SignUps(Events events)
{
    public IEnumerable<SignUpList> Lists => events.Rules.PreRegistration;

    public SignUpList? Find(string id) => Lists.FirstOrDefault(list => list.Id == id);

    public static PlayerPreRegistrationStatus StatusOf(GameRecord game, SignUpList list) =>
        game.Approved.Contains(list.Id) ? PlayerPreRegistrationStatus.PlayerPreregisterApproved :
        game.SignUps.ContainsKey(list.Id) ? PlayerPreRegistrationStatus.PlayerPreregisterPreregistered : PlayerPreRegistrationStatus.PlayerPreregisterNoStatus;

    /// <summary>The same status in the numbers of the events.</summary>
    public static PlayerEventEntryStatus EntryOf(GameRecord game, string listId) =>
        game.Approved.Contains(listId) ? PlayerEventEntryStatus.PlayerEventApproved :
        game.SignUps.ContainsKey(listId) ? PlayerEventEntryStatus.PlayerEventPreregistered : PlayerEventEntryStatus.PlayerEventNoStatus;

    public bool SignUp(GameRecord game, SignUpList list, long now)
    {
        if (IsOver(list, now))
            return false;
        game.SignUps.TryAdd(list.Id, now);
        return true;
    }

    /// <summary>Any link can make a client ask for this, so only those who signed up get in.</summary>
    public bool Approve(GameRecord game, SignUpList list, long now)
    {
        if (IsOver(list, now) || !game.SignUps.TryGetValue(list.Id, out var since) || now < since + list.ApproveAfter)
            return false;
        GameRecord.AddOnce(game.Approved, list.Id);
        return true;
    }

    public PreRegistrationEntry Describe(GameRecord game, SignUpList list)
    {
        var entry = events.Find(list.Event)!;
        var feature = new PreRegistrationFeature { Id = list.Event, Type = PreRegistrationFeatureType.RegEvent };
        return new PreRegistrationEntry
        {
            Id = list.Id,
            Title = list.Title,
            StartTime = events.FirstDay,
            EndTime = events.EndOf(entry),
            MaxPlayerCount = list.Places,
            Feature = feature,
            Features = { feature },
            PlayerStatus = StatusOf(game, list),
        };
    }

    bool IsOver(SignUpList list, long now) => events.Find(list.Event) is not { } entry || (events.EndOf(entry) is >= 0 and var end && now >= end);
}
