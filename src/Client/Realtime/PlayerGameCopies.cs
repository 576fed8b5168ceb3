/*
 * Copies the wallet, two chosen stats and the custom info between VLPlayerGame and SFSPlayerGame.
 * Other stats are dropped, so converting there and back doesn't restore the full record.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Converts a player's data to the short copy that rooms use, and back.</summary>
public static class PlayerGameCopies
{
    static readonly string[] sCopiedStats = [SFSPlayerGame.IQ_IN_STATS, SFSPlayerGame.XP_IN_STATS];

    extension(SFSPlayerGame copy)
    {
        // Stats that the player lacks are left out, since Convert.ToInt32 would turn null into 0.
        // Custom info that isn't a string becomes null.
        public static SFSPlayerGame FromSGPlayerGame(VLPlayerGame playerGame) => new()
        {
            Wallet = new(playerGame.Wallet ?? []),
            Stats = sCopiedStats.Where(key => playerGame.GetStat(key) != null)
                .ToDictionary(key => key, key => Convert.ToInt32(playerGame.GetStat(key), CultureInfo.InvariantCulture)),
            CustomInfo = playerGame.CustomInfo?.ToDictionary(info => info.Key, info => info.Value.valueObject as string) ?? [],
        };

        // Starts from a new record, and treats missing collections as empty.
        public VLPlayerGame ToSGPlayerGame(string playerId)
        {
            var record = new VLPlayerGame(playerId, VLConstants.ClientGameId);
            foreach (var (currency, amount) in copy.Wallet ?? []) record.UpdateWalletValue(currency, amount);
            foreach (var (key, value) in copy.Stats ?? []) record.SetStat(key, value);
            foreach (var (key, text) in copy.CustomInfo ?? []) record.SetCustomInfo(key, text);
            return record;
        }
    }
}
