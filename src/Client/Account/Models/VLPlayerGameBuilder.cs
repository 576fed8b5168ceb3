using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>Builds the first record of a player from data that an earlier version of the game kept on the device.</summary>
public static class VLPlayerGameBuilder
{
    const string StatsKey = "stats";
    const string WalletKey = "wallet";
    const string UnlockedKey = "unlocked";
    const string OwnedKey = "owned";
    const string EquippedKey = "equipped";

    public static PlayerGame BuildPlayerGameObject(string playerId, Func<IReadOnlyDictionary<string, object?>?> details) =>
        BuildPlayerGameObject(VLConstants.ClientGameId, playerId, details);

    public static PlayerGame BuildPlayerGameObject(string gameId, string playerId, Func<IReadOnlyDictionary<string, object?>?> details)
    {
        var kept = details() ?? new Dictionary<string, object?>();
        var game = BuildPlayerGameObject(gameId, playerId,
            () => (IReadOnlyDictionary<string, object?>?)kept.GetValueOrDefault(StatsKey),
            () => (IDictionary<string, int>?)kept.GetValueOrDefault(WalletKey),
            () => kept.GetValueOrDefault(UnlockedKey) as IEnumerable<string>,
            () => kept.GetValueOrDefault(OwnedKey) as IEnumerable<string>);
        game.Inventory.Equipped.Add(kept.GetValueOrDefault(EquippedKey) as IEnumerable<EquippedItem> ?? []);
        return game;
    }

    /// <summary>Builds a player's record from its parts. If a function is null or returns null, that part stays empty.</summary>
    public static PlayerGame BuildPlayerGameObject(string gameId, string playerId, Func<IReadOnlyDictionary<string, object?>?>? stats,
        Func<IDictionary<string, int>?>? wallet, Func<IEnumerable<string>?>? unlocked, Func<IEnumerable<string>?>? owned)
    {
        var game = new PlayerGame { GameId = gameId, PlayerId = playerId, Inventory = new Inventory() };
        game.Stats.Add(VLProtoValue.ToMapField(stats?.Invoke()) ?? []);
        game.Wallet.Add(wallet?.Invoke() ?? new Dictionary<string, int>());
        game.Inventory.Unlocked.Add(unlocked?.Invoke() ?? []);
        game.Inventory.Items.Add(owned?.Invoke() ?? []);
        return game;
    }
}
