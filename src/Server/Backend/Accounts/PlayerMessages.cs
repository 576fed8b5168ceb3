using Api;
using Google.Protobuf.Collections;

namespace Server;

/// <summary>Converts accounts to the messages that clients read.</summary>
public sealed class PlayerMessages(Crates crates, ServerClock clock)
{
    public const string kGameId = "zun";

    /// <summary>The profile for the account's own player.</summary>
    public static PlayerProfile OwnProfile(Account account, StoreTransaction store)
    {
        var profile = PublicProfile(account);
        profile.Gender = (Gender)account.Gender;
        profile.Timezone = account.Timezone;
        profile.Profiles.Add(Identities.Of(store, account.Id));
        return profile;
    }

    /// <summary>The profile for other players, without the ways in which its player signs in.</summary>
    public static PlayerProfile PublicProfile(ISeenAccount account)
    {
        var profile = new PlayerProfile
        {
            PlayerId = account.Id,
            Username = account.Username,
            DisplayName = account.DisplayName,
            ShortId = account.ShortId,
            Country = account.Country,
            IsTester = account.IsTester,
        };
        if (account.Game is not null)
            profile.GamesPlayed.Add(kGameId);
        return profile;
    }

    public static PlayerReference Reference(ISeenAccount account) => new()
    {
        PlayerId = account.Id,
        Username = account.Username,
        DisplayName = account.DisplayName,
        ShortId = account.ShortId,
        PlayerForGame = PublicRecord(account),
    };

    /// <summary>The whole game record. The client replaces its own copy with it.</summary>
    public PlayerGame OwnRecord(Account account)
    {
        var game = account.Game!;
        var record = PublicRecord(account)!;
        record.CreatorCode = game.CreatorCode;
        record.Wallet.Add(game.Wallet);
        record.Inventory.Mods.Add(game.Mods.Select(mod => new ModItem
        {
            ItemId = mod.Item,
            AppliedTo = mod.AppliedTo,
            ExpiryTime = mod.Expires,
            Quantity = mod.Quantity,
        }));
        record.Inventory.BattleCase.Add(crates.Row(game, clock.UtcSeconds));
        return record;
    }

    /// <summary>The part of the game record that others may see, for example on a player card. It contains nothing about money.</summary>
    public static PlayerGame? PublicRecord(ISeenAccount account)
    {
        if (account.Game is not { } game)
            return null;
        var record = new PlayerGame { GameId = kGameId, PlayerId = account.Id, Inventory = new Inventory() };
        record.Inventory.Items.Add(game.Owned);
        record.Inventory.Unlocked.Add(game.Unlocked);
        record.Inventory.Equipped.Add(game.Equipped.Select(slot => new EquippedItem { Slot = slot.Key, ItemId = slot.Value }));
        Fill(record.Stats, game.Statistics, value => new Value { IntValue = value });
        Fill(record.CustomInfo, game.CustomInfo, text => new Value { StringValue = text });
        return record;
    }

    /// <summary>
    /// Placeholder for the encrypted record that the client passes on to the rooms. Its content doesn't matter, since the rooms look up the player
    /// themselves.
    /// </summary>
    public static PlayerGameEncrypted Sealed(Account account) => new() { Data = account.ShortId };

    public static Reward Reward(Goods goods) => new() { ItemId = goods.Id, Quantity = goods.Quantity };

    static void Fill<T>(MapField<string, Value> map, IReadOnlyDictionary<string, T> from, Func<T, Value> value)
    {
        foreach (var (key, content) in from)
            map[key] = value(content);
    }
}
