using Api;

namespace Server;

/// <summary>The player's messages. Reading one that holds a reward takes it, once.</summary>
public sealed class Inbox(InboxRules rules, Grants grants, PushPost post)
{
    const string kRead = "read";
    const string kDelete = "delete";
    const string kPoke = "poke-";

    public IEnumerable<PlayerMessage> Open(GameRecord game, long now)
    {
        foreach (var message in rules.Messages.Where(message => message.After <= game.Statistic("gms")))
            game.Inbox.TryAdd(message.Id, new InboxEntry { SentAt = now });
        return Pokes(game).Concat(rules.Messages).Where(message => IsOpen(game, message, now)).Select(message => Describe(message, game.Inbox[message.Id]))
            .ToList();
    }

    public bool Act(GameRecord game, string id, string action, long now)
    {
        if (Pokes(game).Concat(rules.Messages).FirstOrDefault(message => message.Id == id) is not { } message || !IsOpen(game, message, now))
            return false;
        var entry = game.Inbox[id];
        if (action.Equals(kRead, StringComparison.OrdinalIgnoreCase))
        {
            if (!entry.IsRead)
                grants.Give(game, message.Reward, now);
            return entry.IsRead = true;
        }
        return action.Equals(kDelete, StringComparison.OrdinalIgnoreCase) && (entry.IsDeleted = true);
    }

    /// <summary>One of the game's people wakes up of it; a player finds it when he comes back.</summary>
    public bool Poke(PlayerCall call, string friend)
    {
        if (!Friendships.Are(call.Store, call.Account.Id, friend))
            return false;
        call.Store.Poked.Add(friend);
        if (call.Store.Find(friend)?.Game is not { } game)
            return true;
        game.Inbox[kPoke + call.Account.Id] = new InboxEntry { SentAt = call.Now, From = call.Account.DisplayName };
        post.Send(call, friend, "poke", kPoke + call.Account.Id, [new("view", "friends")]);
        return true;
    }

    IEnumerable<InboxMessage> Pokes(GameRecord game) => game.Inbox.Where(entry => entry.Value.From != "")
        .Select(entry => rules.Poke with { Id = entry.Key, Title = rules.Poke.Title.Replace("{0}", entry.Value.From), SenderName = entry.Value.From });

    static bool IsOpen(GameRecord game, InboxMessage message, long now) =>
        game.Inbox.TryGetValue(message.Id, out var entry) && !entry.IsDeleted && (message.Expires == 0 || now < entry.SentAt + message.Expires);

    static PlayerMessage Describe(InboxMessage message, InboxEntry entry) => new()
    {
        Id = message.Id,
        Type = message.Type,
        Title = message.Title,
        Body = message.Body,
        SenderName = message.SenderName,
        DeepLink = message.DeepLink?.GetRawText() ?? "",
        DataAsJson = message.Data?.GetRawText() ?? "",
        Read = entry.IsRead,
        ShowTimer = message.Expires > 0,
        TimerEndtime = message.Expires > 0 ? entry.SentAt + message.Expires : 0,
        SentTimestamp = entry.SentAt,
    };
}
