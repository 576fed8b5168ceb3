using Api;

namespace Client;

/// <summary>Result of shortening the wait for a crate.</summary>
/// <param name="speedupTask">The task that counts the watched ads. Only set if an ad was requested.</param>
public sealed record SpeedUpResult(bool isSuccess, VLPurchaseFailureReason failureReason, List<Reward>? rewardsToClaim = null, PlayerTask? speedupTask = null);

/// <summary>Called with the result of shortening the wait for the crate in a slot.</summary>
public delegate void OnBattleCaseSpeedupPurchaseEvent(IBattleCaseSlot battleCaseSlot, SpeedUpResult result);
