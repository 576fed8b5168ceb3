using System.Collections;

namespace Client;

/// <summary>Tells who got whom, one after the other.</summary>
public sealed class SideKillPlayerInfoPopupScript : Component
{
    const int kMostWait = 4;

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
        // old news is no news
        while (messageQueue.Count > kMostWait) messageQueue.Dequeue();
        if (!isProcessing) Run(ProcessStatusMessages());
    }

    protected override void OnCreated()
    {
        Instance = this;
        foreach (var row in new[] { playerKilledUpdate, assistantKilledUpdate, stormKilledUpdate }) row.Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    IEnumerator ProcessStatusMessages()
    {
        isProcessing = true;
        while (messageQueue.TryDequeue(out var message))
        {
            var row = message.AssistId.Length > 0 ? assistantKilledUpdate
                : message.KillerId.Length == 0 || message.KillerId == message.VictimId ? stormKilledUpdate
                : playerKilledUpdate;
            yield return row.Initialize(message.KillerId, message.VictimId, message.AssistId);
            row.Node.Active = false;
        }
        isProcessing = false;
    }

    readonly record struct StatusMessage(string KillerId, string VictimId, string AssistId);
}
