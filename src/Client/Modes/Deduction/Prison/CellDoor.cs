using QZ_MiniTasks;

namespace Client;

/// <summary>A door of the prison cells, which opens once and stays open.</summary>
public sealed class CellDoor : PrisonDoor
{
    static readonly Dictionary<string, string> sClips = new() { ["SINGLE"] = "cell_door", ["SIDE"] = "vertical_cell_door", ["DOUBLE"] = "double_cell_door" };

    public void Open()
    {
        Play($"{sClips[Gate.Kind]}_open", $"{sClips[Gate.Kind]}_open_idle");
        QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
    }

    public void HideCollisionObject() => SetShut(share: 0);
}
