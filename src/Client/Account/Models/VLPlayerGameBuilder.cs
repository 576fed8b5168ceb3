using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>Makes a first record from what an earlier version of the game kept on the device.</summary>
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
        var game = new PlayerGame { GameId = gameId, PlayerId = playerId, Inventory = new Inventory() };
        game.Inventory.Unlocked.Add(kept.GetValueOrDefault(UnlockedKey) as IEnumerable<string> ?? []);
        game.Inventory.Items.Add(kept.GetValueOrDefault(OwnedKey) as IEnumerable<string> ?? []);
        game.Inventory.Equipped.Add(kept.GetValueOrDefault(EquippedKey) as IEnumerable<EquippedItem> ?? []);
        game.Stats.Add(VLProtoValue.ToValueDictionary(kept.GetValueOrDefault(StatsKey) as IReadOnlyDictionary<string, object?>) ?? []);
        if (kept.GetValueOrDefault(WalletKey) is IDictionary<string, int> wallet)
            game.Wallet.Add(wallet);
        return game;
    }
}
