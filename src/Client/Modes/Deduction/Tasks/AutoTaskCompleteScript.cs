using Protocol.Rooms;

namespace Client;

/// <summary>A switch for ghosts, whose tasks can complete automatically, one after the other.</summary>
public sealed class AutoTaskCompleteScript : Component
{
    const float kDelayAfterDeath = 3.2f;

    [Field] Toggle AutoButton = null!;
    [Field] Label txtTaskOnOff = null!;
    [Field] FadeGroup mContainer = null!;

    bool mIsOffered;
    string mTaskId = "";

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        AutoButton.Changed += AutoButtonOnTap;
        ShowContainer(false);
    }

    /// <summary>
    /// Shows the switch if the player is a ghost with tasks left, or else hides it. It appears once the overlay of the player's death is over.
    /// </summary>
    public void Show(Player me, bool hasTasks)
    {
        DrawAutoCompleteToggle(me);
        bool isOffered = me is { IsDead: true, IsDevil: false, IsSpectator: false } && hasTasks;
        if (isOffered == mIsOffered) return;
        mIsOffered = isOffered;
        Unschedule(ShowAutoTask);
        if (isOffered) Schedule(ShowAutoTask, kDelayAfterDeath);
        else ShowContainer(false);
    }

    protected override void OnFrame()
    {
        if (InGameTaskManager.Instance is not { } tasks) return;
        var me = Game.GameData.GetMyPlayer();
        string id = "";
        if (me is { IsAutoCompleteEnabled: true }) id = me.AutoCompleteTaskId ?? "";
        if (id != mTaskId) tasks.StopFillOnAutoComplete(mTaskId);
        mTaskId = id;
        if (id == "") return;
        // Without a timer, the bar of the task is shown full.
        float left = me!.TimeLeftForTimerType(TimerType.AUTO_COMPLETE_TASK) ?? 0;
        float total = me.TimeLeftStartForTimerType(TimerType.AUTO_COMPLETE_TASK) ?? 1;
        tasks.StartFillOnAutoComplete(id, left, total);
    }

    void ShowAutoTask() => ShowContainer(true);

    void ShowContainer(bool isShown)
    {
        mContainer.Alpha = isShown ? 1 : 0;
        mContainer.Touchable = isShown;
    }

    void AutoButtonOnTap(bool isOn)
    {
        Game.SFS.UpdateAutoCompleteStatus(isOn);
        txtTaskOnOff.Term = isOn ? "ON" : "OFF";
    }

    void DrawAutoCompleteToggle(Player me)
    {
        AutoButton.SetSilently(me.IsAutoCompleteEnabled);
        txtTaskOnOff.Term = me.IsAutoCompleteEnabled ? "ON" : "OFF";
    }
}
