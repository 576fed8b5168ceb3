using Protocol.Rooms;

namespace Client;

/// <summary>The settings of an actor-component room as its host edits them. Of all options such a room only has the lock.</summary>
sealed class ActorRoomChoices : HostChoices
{
    /// <summary>The settings that the host edits. Null while they are unknown; changes are then ignored.</summary>
    static GeneralSettings? Edited => Game.PlayerSetGameSettingValues;

    /// <summary>The settings to show and to send: the edited ones, or new ones with default values while those are unknown.</summary>
    static GeneralSettings EditedOrDefault => Edited ?? new();

    public override GameMode Mode { get => EditedOrDefault.Mode; set => Edited?.Mode = value; }
    public override GameMap Map { get => EditedOrDefault.Map; set => Edited?.Map = value; }
    public override bool IsDefault { get => EditedOrDefault is { IsDefault: true, LockRoom: false }; set => Edited?.IsDefault = value; }

    public override float Read(GameSettingOption option) => option == GameSettingOption.eLockLobby && EditedOrDefault.LockRoom ? 1 : 0;
    public override float? ReadDefault(GameSettingOption option) => 0;

    public override void Write(GameSettingOption option, float value, bool isOn)
    {
        if (option == GameSettingOption.eLockLobby) Edited?.LockRoom = isOn;
    }

    public override void TakeFromRoom() => Game.PlayerSetGameSettingValues = Game.GameData.State.GeneralSettings()?.Clone();

    public override void ResetToDefaults()
    {
        Edited?.IsDefault = true;
        Edited?.LockRoom = false;
    }
    public override void Send() => Game.GameData.State.SetGeneralSettings(EditedOrDefault);
}
