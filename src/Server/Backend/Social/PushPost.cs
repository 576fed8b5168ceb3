using Api;

namespace Server;

/// <summary>Sends pushes from one player to another. The text comes from the game's tables, and the sender from the session.</summary>
public sealed class PushPost(PushRules rules, ServerClock clock)
{
    const string kAllStrangers = "strangers";

    readonly Attempts _sent = new(rules.MostPerMinute, TimeSpan.FromMinutes(1));

    /// <summary>Sends a push when the transaction of the call has been saved. Does nothing if the sender has sent too many to this player.</summary>
    /// <param name="link">Further data about where the push leads.</param>
    /// <param name="expires">When the push is out of date, in Unix seconds; 0 for never.</param>
    public void Send(PlayerCall call, string receiver, string kind, string tag, IEnumerable<KeyValuePair<string, string>>? link = null, long expires = 0)
    {
        // All strangers share one limit. Otherwise somebody could create accounts and send pushes to a player without end.
        var from = Friendships.Are(call.Store, call.Account.Id, receiver) ? call.Account.Id : kAllStrangers;
        var route = $"{from} {receiver}";
        if (_sent.IsSpent(route, clock.Steady))
            return;
        _sent.Count(route, clock.Steady);
        var words = rules.Words[kind];
        string name = call.Account.DisplayName;
        var push = new Push { Title = words.Title.Replace("{0}", name), Body = words.Body.Replace("{0}", name), Tag = tag, Expires = expires };
        foreach (var (key, value) in link ?? [])
            push.Data[key] = value;
        push.Data["type"] = kind;
        push.Data["senderId"] = call.Account.Id;
        push.Data["senderName"] = name;
        call.Store.Pushes.Add((receiver, push));
    }
}
