using Maps;

namespace Client;

/// <summary>Shows at the switches of the cameras which rooms they film, in the prison and on the island.</summary>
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
