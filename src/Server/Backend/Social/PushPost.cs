using Api;

namespace Server;

/// <summary>Writes pushes. The words are the game's own, and who sent one is what the session says.</summary>
public sealed class PushPost(PushRules rules, ServerClock clock)
{
    const string kStrangers = "strangers";

    readonly Attempts _sent = new(rules.MostPerMinute, TimeSpan.FromMinutes(1));

    /// <summary>Goes out once the call's transaction is kept.</summary>
    /// <param name="link">Where it leads, beyond its kind and sender.</param>
    public void Send(PlayerCall call, string receiver, string kind, string tag, IEnumerable<KeyValuePair<string, string>>? link = null, long expires = 0)
    {
        // Strangers share one road, or who makes up accounts would call him without end.
        var from = Friendships.Are(call.Store, call.Account.Id, receiver) ? call.Account.Id : kStrangers;
        var road = $"{from} {receiver}";
        if (_sent.IsSpent(road, clock.Steady))
            return;
        _sent.Count(road, clock.Steady);
        var (words, name) = (rules.Words[kind], call.Account.DisplayName);
        var push = new Push { Title = words.Title.Replace("{0}", name), Body = words.Body.Replace("{0}", name), Tag = tag, Expires = expires };
        foreach (var (key, value) in link ?? [])
            push.Data[key] = value;
        push.Data["type"] = kind;
        push.Data["senderId"] = call.Account.Id;
        push.Data["senderName"] = name;
        call.Store.Pushes.Add((receiver, push));
    }
}
