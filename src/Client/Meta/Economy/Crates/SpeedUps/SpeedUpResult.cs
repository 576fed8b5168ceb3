using Api;

namespace Client;

/// <summary>How shortening a wait ended.</summary>
/// <param name="speedupTask">The count of clips, where one was watched.</param>
public sealed record SpeedUpResult(bool isSuccess, VLPurchaseFailureReason failureReason, List<Reward>? rewardsToClaim = null, PlayerTask? speedupTask = null);

/// <summary>Tells what came of shortening the wait for that slot.</summary>
public delegate void OnBattleCaseSpeedupPurchaseEvent(IBattleCaseSlot battleCaseSlot, SpeedUpResult result);
