using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// The main gate of the prison. In cops and robbers it opens to robbers once enough crimes are done, and in murder mystery it is always open. In hide-and-seek
/// a door that never opens takes its place.
/// </summary>
public sealed class MainGateScript : PrisonDoor
{
    const float fTimeToOpenGate = 4.2f;

    public bool isGateOpen { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True if the open gate lets the local player through.</summary>
    static bool IsForMe => Game.Mode != GameMode.COPS_N_ROBBERS || Game.GameData.GetMyPlayer() is { IsDevil: false };

    protected override void OnFrame()
    {
        // The other modes have no crimes. There, a gate that can open does so at once.
        if (Game.Mode != GameMode.COPS_N_ROBBERS) CheckGateOpenCondition(fFillValues: 1);
        else if (Game.GameData.Game is { TotalTaskCount: > 0 } room) CheckGateOpenCondition(room.CompletedTaskCount / (float)room.TotalTaskCount);
    }

    /// <param name="fFillValues">Share of the crimes that are done, from 0 to 1.</param>
    public void CheckGateOpenCondition(float fFillValues)
    {
        bool isDue = Gate.Opens is { } neededShare && fFillValues >= neededShare;
        if (isDue == isGateOpen) return;
        if (isDue) OpenGateAnim(IsForMe);
        else CloseGateAnim(IsForMe);
    }

    /// <param name="isPumble">True if the gate lets the local player through. In murder mystery that includes devils.</param>
    public void OpenGateAnim(bool isPumble)
    {
        isGateOpen = true;
        // In murder mystery the gate is open from the start.
        if (Game.Mode == GameMode.COPS_N_ROBBERS && GameSceneManager.Instance?.People.Sees(Node.WorldPosition) == true)
            QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
        Play("entrance_gate_open", "entrance_gate_open_idle");
        if (isPumble) OpenCloseDoorVision(closedShare: 0, fTimeToOpenGate);
    }

    /// <summary>Closes the gate again. Called if the share of finished crimes falls below the one that opens the gate.</summary>
    public void CloseGateAnim(bool isPumble)
    {
        isGateOpen = false;
        Play("entrance_gate_close", "entrance_gate_close_idle");
        if (isPumble) OpenCloseDoorVision(closedShare: 1, fTimeToOpenGate);
    }
}
