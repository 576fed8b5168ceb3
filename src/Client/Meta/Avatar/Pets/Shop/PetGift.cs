using Api;
using QZ_MiniTasks;
using Tarsel.Analytics;
using VelMora.Core;

namespace Client;

/// <summary>The reward that the equipped pet saves up. The player can claim it every few hours.</summary>
public static class PetGift
{
    const string kSource = "pet_piggy_bank";

    static readonly PlayerOwned<bool> sIsClaiming = new();

    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    /// <summary>Returns the task that measures the time until the reward. If the client doesn't know it yet, returns null and begins to fetch it.</summary>
    public static PlayerTask? FindOrRequestTask() => Tasks.GetTaskForTaskType(TaskType.Piggybank, shouldRefresh: false);

    /// <summary>Whether the reward can be claimed. If the client doesn't know its task yet, returns false and begins to fetch it.</summary>
    public static bool CheckIfReady() =>
        FindOrRequestTask()?.IsExpired() == true && GameManager.GetInstance().PlayerPetManager?.GetCurrentEquippedPet() != null;

    /// <summary>Claims the reward and shows it.</summary>
    /// <param name="done">Called when the claim has ended, even if it failed.</param>
    public static void ClaimReward(Action? done = null)
    {
        if (sIsClaiming.Value || FindOrRequestTask() is not { } task) return;
        sIsClaiming.Value = true;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Tasks.ClaimTaskReward(task, response =>
        {
            UIManager.Instance.PopLoadingScreen();
            FetchNext(task, done).Forget();
            QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClaimBtnClip);
            if (response is { IsSuccess: true, Response: [var reward, ..] }) Show(reward);
            else QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        });
    }

    static async Task FetchNext(PlayerTask last, Action? done)
    {
        try
        {
            var response = await Tasks.FetchTasks(TaskType.Piggybank, clearTasks: false);
            // Each reward is a new task, which replaces the last one.
            if (response is { IsSuccess: true, Response: { } tasks } && tasks.TrueForAll(task => task.TaskId != last.TaskId))
                Tasks.RemovePlayerTask(last.TaskId);
        }
        finally
        {
            sIsClaiming.Value = false;
        }
        done?.Invoke();
    }

    static void Show(Reward reward)
    {
        const bool isSpent = false;
        var message = $"{QZ_UI_Screen_Strings.CONGRATULATIONS}!\n{QZ_UtilityClass.GetRewardEarnedMessage(reward)}";
        QZPopUpManager.Instance?.ShowStorePurchaseSuccessPopup(message, reward.ItemId, QZ_UI_Screen_Strings.CLAIM, endPoint: default, () =>
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(isSpent, reward.ItemId, reward.Quantity), quantity: reward.Quantity);
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(GameAnalyticsEventTracker.kInGame, "Pet_Piggy_Bank", kSource, kSource, [reward]);
    }
}
