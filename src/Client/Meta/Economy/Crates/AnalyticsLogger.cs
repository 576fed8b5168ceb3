using Api;
using Tarsel.Analytics;

namespace Client;

/// <summary>Logs what players spend on crates and what they get out of them.</summary>
public sealed class AnalyticsLogger
{
    const string kInGame = GameAnalyticsEventTracker.kInGame, kSpeedUp = "speedUp";

    readonly CrateDataTracker dataTracker = new();

    public AnalyticsLogger() => MissionStatListener.Instance.RegisterTracker(dataTracker);

    public void LogCrateUnlock(CrateData? crateData, Dictionary<string, object?>? trackingData)
    {
        if (crateData is null) return;
        // The crate itself is logged as spent, though the player keeps it until it is opened.
        var unlocked = TransactionItem.GetTransactionItem(crateData.Name, crateData.ItemType, amount: 1);
        Log("crateUnlock", crateData, unlocked, rewards: null, trackingData);
    }

    /// <summary>Logs that a crate was opened, and counts it for the missions.</summary>
    public void LogConversionTransaction(CrateData crateData, IEnumerable<Reward>? rewards, int inputQty)
    {
        dataTracker.IncrementCrateOpen(crateData.Rarity);
        Log("crateOpen", crateData, TransactionItem.GetTransactionItem(crateData.Name, crateData.ItemType, inputQty), rewards, trackingData: null);
    }

    public void LogCrateSkip(long timeLeft, CrateData crateData, IEnumerable<Reward>? rewards,
        int amtSpent, string currencyTypeUsed, Dictionary<string, object?>? trackingData)
    {
        var data = new Dictionary<string, object?>(trackingData ?? []);
        data.TryAdd("timeLeft", (int)timeLeft);
        var spent = TransactionItem.GetTransactionCurrency(name: currencyTypeUsed, type: currencyTypeUsed, amtSpent, isReal: false);
        Log("crateSkip", crateData, spent, rewards, data);
    }

    /// <summary>Logs that the wait for a crate was shortened. Missions count this as an opened crate.</summary>
    public void LogCrateSpeedup(CrateData crateData, SpeedupType speedupType, int amountSpent, string speedUpItemId)
    {
        dataTracker.IncrementCrateOpen(crateData.Rarity);
        string currency = speedupType == SpeedupType.Ad ? "ad" : "gem";
        var spent = TransactionItem.GetTransactionCurrency(kSpeedUp, currency, amountSpent, isReal: false);
        Log(kSpeedUp, crateData, spent, [new Reward { ItemId = speedUpItemId, Quantity = 1 }], trackingData: null);
    }

    static void Log(string name, CrateData crate, TransactionItem spent, IEnumerable<Reward>? rewards, Dictionary<string, object?>? trackingData)
    {
        var parameters = new Dictionary<string, object?>(trackingData ?? []);
        if (crate.Rarity.Length > 0) parameters.TryAdd("itemRarity", crate.Rarity);
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionName = name,
            transactionType = kInGame,
            SpentProds = [spent],
            RecvdProds = GameAnalyticsEventTracker.Instance.GetTransactionItems(rewards, kInGame) ?? [],
            parameters = parameters,
        });
    }
}
