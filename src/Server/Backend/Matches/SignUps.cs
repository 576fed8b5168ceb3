using Api;

namespace Server;

/// <summary>Lists on which players sign up for an event, to be let in later.</summary>
public sealed class SignUps(Events events, Checklists checklists)
{
    public IEnumerable<SignUpList> Lists => events.Rules.PreRegistration;

    public SignUpList? Find(string id) => Lists.FirstOrDefault(list => list.Id == id);

    public PlayerPreRegistrationStatus StatusOf(GameRecord game, SignUpList list, long now) => EventStatusOf(game, list.Id, now) switch
    {
        PlayerEventEntryStatus.PlayerEventApproved => PlayerPreRegistrationStatus.PlayerPreregisterApproved,
        PlayerEventEntryStatus.PlayerEventPreregistered => PlayerPreRegistrationStatus.PlayerPreregisterPreregistered,
        _ => PlayerPreRegistrationStatus.PlayerPreregisterNoStatus,
    };

    /// <summary>
    /// The player's status on a sign-up list, in the form that is sent with the event. While the event runs, everybody who has signed up counts as approved.
    /// </summary>
    public PlayerEventEntryStatus EventStatusOf(GameRecord game, string listId, long now)
    {
        if (Find(listId) is not { } list || events.Find(list.Event) is not { } entry)
            return PlayerEventEntryStatus.PlayerEventNoStatus;
        var name = Events.NameOf(listId, events.Shown(entry, now));
        if (!game.SignUps.ContainsKey(name))
            return PlayerEventEntryStatus.PlayerEventNoStatus;
        return game.Approved.Contains(name) || events.IsRunning(entry, now)
            ? PlayerEventEntryStatus.PlayerEventApproved
            : PlayerEventEntryStatus.PlayerEventPreregistered;
    }

    /// <summary>
    /// Signs the player up for the current or next run of the event. Each run needs a new sign-up. Returns false if the last run is over and no next one is
    /// announced.
    /// </summary>
    public bool SignUp(GameRecord game, SignUpList list, long now)
    {
        if (CurrentName(list, now) is not { } name)
            return false;
        if (game.SignUps.TryAdd(name, now))
            RemoveOld(game, list, name);
        return true;
    }

    /// <summary>
    /// Signs the player up and lets them in before the event begins, if they have done its checklist. The request alone proves nothing, since any link can
    /// make a client send it.
    /// </summary>
    public bool Approve(PlayerCall call, GameRecord game, SignUpList list)
    {
        if (CurrentName(list, call.Now) is not { } name || !checklists.IsDone(call, game, list.Event))
            return false;
        SignUp(game, list, call.Now);
        GameRecord.AddOnce(game.Approved, name);
        return true;
    }

    public PreRegistrationEntry Describe(GameRecord game, SignUpList list, long now)
    {
        var run = events.Shown(events.Find(list.Event)!, now);
        var feature = new PreRegistrationFeature { Id = list.Event, Type = PreRegistrationFeatureType.RegEvent };
        return new PreRegistrationEntry
        {
            Id = list.Id,
            Title = list.Title,
            StartTime = run.Start,
            EndTime = run.End,
            MaxPlayerCount = list.Places,
            Feature = feature,
            Features = { feature },
            PlayerStatus = StatusOf(game, list, now),
        };
    }

    /// <summary>The name under which a sign-up for the current or next run is stored; null if the last run is over and no next one is announced.</summary>
    string? CurrentName(SignUpList list, long now)
    {
        if (events.Find(list.Event) is not { } entry)
            return null;
        var run = events.Shown(entry, now);
        return Events.IsOver(run, now) ? null : Events.NameOf(list.Id, run);
    }

    static void RemoveOld(GameRecord game, SignUpList list, string present)
    {
        foreach (var old in game.SignUps.Keys.Where(IsOld).ToList())
            game.SignUps.Remove(old);
        game.Approved.RemoveAll(IsOld);

        // Older versions stored a sign-up under the list's id alone.
        bool IsOld(string name) => name != present && (name == list.Id || name.StartsWith(list.Id + '#', StringComparison.Ordinal));
    }
}
