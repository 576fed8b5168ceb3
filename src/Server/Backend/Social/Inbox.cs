using Api;
using Protocol;

namespace Server;

/// <summary>The messages for a player. Reading or deleting one that contains a reward gives the reward, once.</summary>
public sealed class Inbox(InboxRules rules, Grants grants, Offers offers, PushPost post)
{
    const string kRead = "read";
    const string kDelete = "delete";
    const string kPokePrefix = "poke-";

    /// <summary>Adds the messages that are now due, and returns all messages that the player can read.</summary>
    public IEnumerable<PlayerMessage> Open(GameRecord game, long now)
    {
        // Removes expired and deleted pokes to keep the player's data small. The data is read with every call, and may contain a poke from each friend.
        foreach (var poke in Pokes(game).Where(poke => !IsOpen(game, poke, now)).ToList())
            game.Inbox.Remove(poke.Id);
        var played = game.Statistic(PlayerStatistics.MATCHES);
        foreach (var message in rules.Messages.Where(message => message.After <= played && IsOfferOnSale(game, message, now)))
            game.Inbox.TryAdd(message.Id, new InboxEntry { SentAt = now });
        var open = Pokes(game).Concat(rules.Messages).Where(message => IsOpen(game, message, now));
        // The newest message comes first.
        return open.Select(message => Describe(message, game.Inbox[message.Id], now)).OrderByDescending(message => message.SentTimestamp).ToList();
    }

    /// <summary>
    /// Marks a message as read, or deletes it. The first time, the player gets the reward in it. Returns false if there is no such message or action.
    /// </summary>
    public bool Act(GameRecord game, string id, string action, long now)
    {
        if (Pokes(game).Concat(rules.Messages).FirstOrDefault(message => message.Id == id) is not { } message || !IsOpen(game, message, now))
            return false;
        var isDeleted = action.Equals(kDelete, StringComparison.OrdinalIgnoreCase);
        if (!isDeleted && !action.Equals(kRead, StringComparison.OrdinalIgnoreCase))
            return false;
        var entry = game.Inbox[id];
        // A deletion also brings the reward, since the request that marks the message as read may have got lost.
        if (!entry.IsRead)
            grants.Give(game, message.Reward, now);
        entry.IsRead = true;
        entry.IsDeleted = isDeleted;
        return true;
    }

    /// <summary>Pokes a friend. A bot comes online, while a player gets a message. Returns false if the two aren't friends.</summary>
    public bool Poke(PlayerCall call, string friend)
    {
        if (!Friendships.Are(call.Store, call.Account.Id, friend))
            return false;
        call.Store.Poked.Add(friend);
        // Bots aren't in the store, and have no inbox.
        if (call.Store.Find(friend)?.Game is not { } game)
            return true;
        game.Inbox[kPokePrefix + call.Account.Id] = new InboxEntry { SentAt = call.Now, From = call.Account.DisplayName };
        post.Send(call, friend, kind: "poke", tag: kPokePrefix + call.Account.Id, link: [new("view", "friends")]);
        return true;
    }

    /// <summary>Deletes the poke of a player who was blocked, so that no message contains their name.</summary>
    public static void RemovePoke(GameRecord game, string friend) => game.Inbox.Remove(kPokePrefix + friend);

    IEnumerable<InboxMessage> Pokes(GameRecord game) => game.Inbox.Where(entry => entry.Value.From != "")
        .Select(entry => rules.Poke with { Id = entry.Key, Title = rules.Poke.Title.Replace("{0}", entry.Value.From), SenderName = entry.Value.From });

    bool IsOpen(GameRecord game, InboxMessage message, long now)
    {
        if (!game.Inbox.TryGetValue(message.Id, out var entry) || entry.IsDeleted)
            return false;
        var hasExpired = message.Expires != 0 && now >= entry.SentAt + message.Expires;
        return !hasExpired && IsOfferOnSale(game, message, now);
    }

    /// <summary>Whether the offer in a message is on sale. Always true for messages without an offer.</summary>
    bool IsOfferOnSale(GameRecord game, InboxMessage message, long now) => OfferIn(message) is not { } offer || offers.IsForSale(game, offer, now);

    OfferPack? OfferIn(InboxMessage message) =>
        message.DeepLink is { } link && link.TryGetProperty("item", out var item) ? offers.Find(item.GetString() ?? "") : null;

    /// <summary>When the message's time limit or the offer in it ends, whichever is earlier, in Unix seconds; 0 if the message has no time limit.</summary>
    long EndOf(InboxMessage message, InboxEntry entry, long now)
    {
        if (message.Expires <= 0)
            return 0;
        var end = entry.SentAt + message.Expires;
        return OfferIn(message) is { } offer ? Math.Min(end, offers.EndOf(offer, now)) : end;
    }

    PlayerMessage Describe(InboxMessage message, InboxEntry entry, long now) => new()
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
        TimerEndtime = EndOf(message, entry, now),
        SentTimestamp = entry.SentAt,
    };
}
