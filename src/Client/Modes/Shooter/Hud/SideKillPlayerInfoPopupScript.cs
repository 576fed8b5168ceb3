using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Tells who got whom, one after the other.</summary>
public sealed class SideKillPlayerInfoPopupScript : Component
{
    /// <summary>A line stays for a second at least when others wait behind it.</summary>
    const float kAtLeast = 1.3f;

    [Field] KillPlayerInfoItemScript playerKilledUpdate = null!;
    [Field] KillPlayerInfoItemScript assistantKilledUpdate = null!;
    [Field] KillPlayerInfoItemScript stormKilledUpdate = null!;

    readonly Queue<StatusMessage> messageQueue = [];
    bool isProcessing;

    public static SideKillPlayerInfoPopupScript? Instance { get; private set; }

    public void ShowStatus(string killerId, string victimId, string assistId)
    {
        if (killerId.Length > 0 && killerId != victimId && killerId == GameManager.GetInstance().GameData.State.MyPlayer()?.Id)
            IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_KILL, 0);
        messageQueue.Enqueue(new StatusMessage(killerId, victimId, assistId.Split(',')[0]));
        if (!isProcessing) Run(ProcessStatusMessages());
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    IEnumerator ProcessStatusMessages()
    {
        isProcessing = true;
        while (messageQueue.TryDequeue(out var message))
        {
            var (killer, victim, assist) = message;
            var slide = assist.Length > 0 ? assistantKilledUpdate.Initialize(killer, victim, assist)
                : killer.Length == 0 || victim.Length == 0 || killer == victim ? stormKilledUpdate.Initialize(victim)
                : playerKilledUpdate.Initialize(killer, victim, assist);
            yield return Wait.Seconds(kAtLeast);
            yield return Wait.Until(() => !slide.IsPlaying || messageQueue.Count > 1);
            slide.Finish();
        }
        isProcessing = false;
    }

    readonly record struct StatusMessage(string KillerId, string VictimId, string AssistId);
}
