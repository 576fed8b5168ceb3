using Protocol.Rooms;

namespace Client;

/// <summary>The entrance of the prison. For robbers it opens when half of all crimes are done; in other rounds it stands open.</summary>
public sealed class MainGateScript : PrisonDoor
{
    const float fTimeToOpenGate = 4.2f;

    public bool isGateOpen { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame() => CheckGateOpenCondition(
        Game.Mode != GameMode.COPS_N_ROBBERS ? 1 : Game.GameData.Game is { TotalTaskCount: > 0 } room ? room.CompletedTaskCount / (float)room.TotalTaskCount
            : 0);

    public void CheckGateOpenCondition(float fFillValues)
    {
        if (!isGateOpen && fFillValues >= (Gate.Opens ?? 2))
            OpenGateAnim(Game.Mode != GameMode.COPS_N_ROBBERS || Game.GameData.GetMyPlayer() is { IsDevil: false });
    }

    public void OpenGateAnim(bool isPumble)
    {
        isGateOpen = true;
        Play("entrance_gate_open", "entrance_gate_open_idle");
        if (isPumble) Slide(0, fTimeToOpenGate);
    }
}
