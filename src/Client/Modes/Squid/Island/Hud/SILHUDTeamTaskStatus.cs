/*
 * Keeps a row of markers for each squad in step with the island's task lists, and sets the buzzer
 * icon. While enabled, it listens to game events and redraws from the current game data, not from
 * the event's contents. The count of finished tasks per squad is remembered between redraws, so
 * that only newly finished ones are animated.
 */
using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>Shows how many tasks each squad has finished, and whether the local player's squad can press the buzzer.</summary>
public sealed class SILHUDTeamTaskStatus : Component
{
    const float kPopScale = 1.35f, kPopTime = 0.3f;
    static readonly Color sPumbleNornal = Color.Parse("#13342F")!.Value, sPumbleDone = Color.Parse("#62D464")!.Value;
    static readonly Color sGuardNornal = Color.Parse("#4A0A23")!.Value, sGuardDone = Color.Parse("#E74081")!.Value;

    [Field] List<Image> listPumblesTask = [], listGuardsTask = [];
    [Field] Image mBuzzericon = null!;
    [Field] Sprite sprBuzzerActive = null!, sprBuzzerDeactive = null!;

    int iNoOfTasksDoneByPumble, iNoOfTasksDoneByGuard;

    public static SILHUDTeamTaskStatus? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => Instance = this;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        ReInit();
    }

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnDestroyed()
    {
        // A newer instance may have taken over in OnCreated, and must not be cleared by the old
        // one.
        if (Instance == this) Instance = null;
    }

    public void ReInit()
    {
        // All finished tasks count as new, so that each is animated.
        iNoOfTasksDoneByPumble = iNoOfTasksDoneByGuard = 0;
        UpdatetaskStatus();
    }

    public void UpdatetaskStatus()
    {
        // Outside the island, the markers and the remembered counts stay as they are.
        if (Game.GameData.Game?.SquidIslandData is not { } island) return;
        iNoOfTasksDoneByPumble = ShowProgress(listPumblesTask, island.PumbleTasks ?? [], iNoOfTasksDoneByPumble, sPumbleNornal, sPumbleDone);
        iNoOfTasksDoneByGuard = ShowProgress(listGuardsTask, island.GuardTasks ?? [], iNoOfTasksDoneByGuard, sGuardNornal, sGuardDone);
        SetmBuzzericon(island.IsMySquadReady);
    }

    void SetmBuzzericon(bool isAllTaskDone) => mBuzzericon.Sprite = isAllTaskDone ? sprBuzzerActive : sprBuzzerDeactive;

    /// <summary>Colours the markers of finished tasks, with an animation for new ones. Returns the number of finished tasks.</summary>
    static int ShowProgress(List<Image> markers, List<RoomTask> tasks, int countBefore, Color normal, Color done)
    {
        int count = tasks.Count(task => task.IsDone);
        foreach (var (index, marker) in markers.Index())
        {
            // Markers beyond the number of tasks are hidden.
            marker.Node.Active = index < tasks.Count;
            marker.Color = index < count ? done : normal;
            bool isNewlyDone = index >= countBefore && index < count;
            if (!isNewlyDone) continue;
            marker.Node.Scale = new(kPopScale);
            marker.Node.ScaleTo(1, 1, kPopTime);
        }
        // This becomes the next countBefore. If a new task list lowers it, later completions are
        // animated again.
        return count;
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        // Only the event's type matters; a null event matches none of these.
        if (gameEvent is TaskCompletedEvent or SquidIslandDataUpdatedEvent or FullStateRefreshEvent) UpdatetaskStatus();
    }
}
