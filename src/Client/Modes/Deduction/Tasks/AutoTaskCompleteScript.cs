using Protocol.Rooms;

namespace Client;

/// <summary>A ghost may let the house do his tasks, one after the other.</summary>
public sealed class AutoTaskCompleteScript : Component
{
    const float kAfterDeath = 3.2f;

    [Field] Toggle AutoButton = null!;
    [Field] Label txtTaskOnOff = null!;
    [Field] FadeGroup mContainer = null!;

    bool mIsOffered;
    string mCounting = "";

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        AutoButton.Changed += AutoButtonOnTap;
        ShowContainer(false);
    }

    /// <summary>Dead with something left to do: offered when the news of the death are over.</summary>
    public void Show(Player me, bool hasTasks)
    {
        DrawAutoCompleteToggle(me);
        var isFor = me is { IsDead: true, IsDevil: false, IsSpectator: false } && hasTasks;
        if (isFor == mIsOffered) return;
        mIsOffered = isFor;
        Unschedule(ShowAutoTask);
        if (isFor) Schedule(ShowAutoTask, kAfterDeath);
        else ShowContainer(false);
    }

    protected override void OnFrame()
    {
        var me = Game.GameData.GetMyPlayer();
        var id = me is { IsAutoCompleteEnabled: true } ? me.AutoCompleteTaskId ?? "" : "";
        if (InGameTaskManager.Instance is not { } tasks) return;
        if (id != mCounting) tasks.StopFillOnAutoComplete(mCounting);
        mCounting = id;
        if (id != "") tasks.StartFillOnAutoComplete(
            id, me!.TimeLeftForTimerType(TimerType.AUTO_COMPLETE_TASK) ?? 0, me.TimeLeftStartForTimerType(TimerType.AUTO_COMPLETE_TASK) ?? 1);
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
