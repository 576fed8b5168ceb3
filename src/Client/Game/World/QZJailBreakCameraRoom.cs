using Maps;

namespace Client;

/// <summary>Shows at the switches of the prison's cameras which rooms they film.</summary>
public sealed class QZJailBreakCameraRoom : Component
{
    [Field] List<Label> mRoomNames = [];

    protected override void OnEnabled() => InitializeJailBreakCameraRoom();

    void InitializeJailBreakCameraRoom()
    {
        MapFrame[] cameras = [];
        if (DollsHouse.IsPrison && MapThings.Layout is { } layout) cameras = layout.Cameras;
        foreach (var (index, name) in mRoomNames.Index())
            name.Text = index < cameras.Length ? QZ_UtilityClass.GetRoomName(cameras[index].Room) : "";
    }
}
