using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The kill feed, which shows one entry after the other.</summary>
public sealed class SideKillPlayerInfoPopupScript : Component
{
    [Field] KillPlayerInfoItemScript playerKilledUpdate = null!;
    [Field] KillPlayerInfoItemScript assistantKilledUpdate = null!;
    [Field] KillPlayerInfoItemScript stormKilledUpdate = null!;

    readonly Queue<StatusMessage> messageQueue = [];
    bool isProcessing;

    public static SideKillPlayerInfoPopupScript? Instance { get; private set; }

    public void ShowStatus(string killerId, string victimId, string assistId)
    {
        if (killerId.Length > 0 && killerId != victimId && VLSDKManager.IsMe(new RoomId(killerId)))
            IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_KILL, delay: 0);
        // If several players have assisted, their ids are separated by commas. An entry has space for one of them.
        string firstAssistId = assistId.Split(',')[0];
        messageQueue.Enqueue(new StatusMessage(killerId, victimId, firstAssistId));
        if (!isProcessing) Run(ProcessStatusMessages());
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        // In a squad battle royale, the panel of the player's squad takes all the space on the left down to the joystick. So the kill feed moves to the right.
        bool isCrowded = GameManager.GetInstance().IsSquadBRGameMode();
        foreach (var row in (KillPlayerInfoItemScript[])[playerKilledUpdate, assistantKilledUpdate, stormKilledUpdate])
        {
            // The entry on the screen is still in the queue.
            row.AreOthersWaiting = () => messageQueue.Count > 1;
            if (isCrowded) row.MoveToTheRight();
        }
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    IEnumerator ProcessStatusMessages()
    {
        isProcessing = true;
        // A message stays in the queue while it is shown. OnShown removes it.
        while (messageQueue.TryPeek(out var message))
        {
            var (killer, victim, assist) = message;
            // The server names no killer for the storm. Any other message without two different players is shown like that, too.
            bool wasStorm = killer.Length == 0 || victim.Length == 0 || killer == victim;
            // Checked first, since a victim of the storm may have an assistant too, who had hit them before.
            if (wasStorm) yield return DisplayStormKilledStatus(message);
            else if (assist.Length > 0) yield return DisplayAssistantKilledStatus(message);
            else yield return DisplayPlayerKilledStatus(message);
        }
        isProcessing = false;
    }

    IEnumerator DisplayAssistantKilledStatus(StatusMessage message) =>
        assistantKilledUpdate.Initialize(message.KillerId, message.VictimId, message.AssistId, OnShown);

    IEnumerator DisplayStormKilledStatus(StatusMessage message) => stormKilledUpdate.Initialize(message.VictimId, OnShown);

    IEnumerator DisplayPlayerKilledStatus(StatusMessage message) => playerKilledUpdate.Initialize(message.KillerId, message.VictimId, assistId: "", OnShown);

    void OnShown() => messageQueue.Dequeue();

    readonly record struct StatusMessage(string KillerId, string VictimId, string AssistId);
}
