using Api;
using QZ_MiniTasks;

namespace Client;

/// <summary>Bubble with the reward that the equipped pet saves up, and the time until the player can claim it.</summary>
public sealed class PetRewardScript : Component
{
    const float animationTime = 0.25f, normalCloseTime = 4, kPendingAlpha = 0.5f;

    [Field] Graphic m_giftIcon = null!;
    [Field] Animator m_icon_Anime = null!;
    [Field] GenricCountDownTimer m_countDownTimer = null!;
    [Field] Button m_claimBtn = null!;

    Action? m_closeAction;

    protected override void OnCreated()
    {
        Node.Scale = Vector2.Zero;
        m_claimBtn.Tapped += ClaimReward;
    }

    protected override void OnEnabled() => PlayerTaskManager.OnPlayerTaskRefreshed += TaskRefreshed;
    protected override void OnDisabled() => PlayerTaskManager.OnPlayerTaskRefreshed -= TaskRefreshed;

    /// <param name="callback">Called when the bubble closes.</param>
    public void OpenPopup(Action? callback)
    {
        m_closeAction = callback;
        Tween.StopAll(Node);
        Unschedule(Close);
        Node.ScaleTo(1, 1, animationTime).With(Ease.OutBack);
        // The task lasts until the pet has saved up the reward.
        var task = PetGift.FindOrRequestTask();
        bool isReady = task?.IsExpired() == true;
        m_claimBtn.Node.Active = isReady;
        m_icon_Anime.Paused = !isReady;
        m_giftIcon.Alpha = isReady ? 1 : kPendingAlpha;
        m_countDownTimer.Node.Active = !isReady;
        GameTimer? timer = null;
        if (task != null && !isReady) timer = GameTimerManager.Instance.GetTimerWithId(task.TaskId);
        m_countDownTimer.SetTimer(timer);
        if (!isReady) Schedule(Close, normalCloseTime);
    }

    /// <summary>Called when the time of a task is up. If it is the task of the pet, opens the bubble to offer the reward.</summary>
    void TaskRefreshed(PlayerTask task)
    {
        // If the bubble is open already, its callback stays the same.
        if (task.Type == TaskType.Piggybank && GameManager.GetInstance().PlayerPetManager?.GetCurrentEquippedPet() != null) OpenPopup(m_closeAction);
    }

    void ClaimReward()
    {
        m_claimBtn.Node.Active = false;
        Close();
        PetGift.ClaimReward();
    }

    void Close()
    {
        Unschedule(Close);
        Node.ScaleTo(0, 0, animationTime);
        var closed = m_closeAction;
        m_closeAction = null;
        closed?.Invoke();
    }
}
