using Protocol.Rooms;

namespace Client;

/// <summary>The settings of an actor-component room as its host edits them. Of all options such a room only has the lock.</summary>
sealed class ActorRoomChoices : HostChoices
{
    /// <summary>The settings, or a new object each time while they are unknown.</summary>
    static GeneralSettings Edited => Game.PlayerSetGameSettingValues ?? new();

    public override GameMode Mode { get => Edited.Mode; set => Edited.Mode = value; }
    public override GameMap Map { get => Edited.Map; set => Edited.Map = value; }
    public override bool IsDefault { get => Edited is { IsDefault: true, LockRoom: false }; set => Edited.IsDefault = value; }

    public override float Read(GameSettingOption option) => option == GameSettingOption.eLockLobby && Edited.LockRoom ? 1 : 0;
    public override float? ReadDefault(GameSettingOption option) => 0;

    public override void Write(GameSettingOption option, float value, bool isOn)
    {
        if (option == GameSettingOption.eLockLobby) Edited.LockRoom = isOn;
    }

    public override void TakeFromRoom() => Game.PlayerSetGameSettingValues = Game.GameData.State.GeneralSettings()?.Clone();
    public override void ResetToDefaults()
    {
        Edited.IsDefault = true;
        Edited.LockRoom = false;
    }
    public override void Send() => Game.GameData.State.SetGeneralSettings(Edited);
}
