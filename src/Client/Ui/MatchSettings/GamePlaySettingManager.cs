using System.Globalization;
using Protocol.Rooms;
using static Protocol.Rooms.GameSettingOption;

namespace Client;

/// <summary>Where screens read and change the rules of the room, and hear that somebody else has.</summary>
public static class GamePlaySettingManager
{
    /// <summary>The room has told its settings anew.</summary>
    public static Action? OnGameConfigChanged;

    /// <summary>Somebody has left; with who is host now.</summary>
    public static Action<Player?>? OnHostChanged;

    /// <summary>The host has switched the defaults on or off.</summary>
    public static Action<bool>? OnChangeOfSettingType;

    /// <summary>The host has changed one option, or gone back to the defaults (true).</summary>
    public static Action<bool, GameSettingOption, float>? OnSettingValueChangedByHost;

    /// <summary>The rules of a classic room as its host edits them.</summary>
    public static GameSettings TemporaryGameSettings => HostChoices.Classic.Edited;

    static GameManager Game => GameManager.GetInstance();
    static HostChoices Choices => HostChoices.Current;

    public static bool IsOffered(GameSettingOption option) => QZGameSettingDetails.GetInstance().GetSettingDetailFor(option)?.AppliesTo(Choices.Mode) == true;

    /// <summary>Only the host of a private room edits, and only once he has left the defaults.</summary>
    public static bool CanEdit(GameSettingOption option, bool isUsingDefaultSetting) =>
        !Game.IsPublic() && Game.GameData.IsHost() && (option == eRecommendedSetting || !isUsingDefaultSetting);

    public static float GetMatchConfigValueFor(GameSettingOption option) => Choices.Read(option);
    public static float? GetDefaultMatchConfigValueFor(GameSettingOption option) => Choices.ReadDefault(option);
    public static bool GetBooleanMatchConfigValueFor(GameSettingOption option) => Choices.Read(option) == 1;
    public static void SetMatchConfigValue(GameSettingOption option, float value, bool updatedBoolValue) => Choices.Write(option, value, updatedBoolValue);
    public static void SetTemporaryMatchConfigValue(GameSettingOption option, float value, bool updatedBoolValue) =>
        TemporaryGameSettings.Write(option, value, updatedBoolValue);

    /// <summary>Records a change by the host and tells the screens.</summary>
    public static void ChangeByHost(GameSettingOption option, float value, bool isOn)
    {
        SetMatchConfigValue(option, value, isOn);
        OnSettingValueChangedByHost?.Invoke(false, option, isOn ? 1 : value);
    }

    public static void SetServerEventListeners()
    {
        Game.RaiseEvent -= ListenToServerEvents;
        Game.RaiseEvent += ListenToServerEvents;
    }

    public static void ListenToServerEvents(string sender, CoreEvent? told)
    {
        if (Game.GameData.Game is not { } room) return;
        if (told is PlayerLeftEvent) OnHostChanged?.Invoke(room.Players.Find(player => player.IsHost));
        if (told is not GameSettingsUpdatedEvent) return;
        Choices.TakeFromRoom();
        OnGameConfigChanged?.Invoke();
    }

    /// <summary>Hands the host's settings to the room: his own, or the defaults.</summary>
    public static void OnSettingTypeChanged(bool isDefault)
    {
        if (isDefault) Choices.ResetToDefaults();
        Choices.Send();
        if (isDefault) OnSettingValueChangedByHost?.Invoke(true, eRecommendedSetting, 0);
    }

    public static List<QZGameSettingItem> ViewOptionsForMiniView()
    {
        GameSettingOption[] options = Choices.Mode switch
        {
            GameMode.MURDER_MYSTERY => [eEjectReveal, eAnonymousVoting, eDevilVison, eKillCoolDownTime],
            GameMode.HIDE_N_SEEK => [ePlayerSpeed, eDevilVison, ePumbleVision, eNoOfHideSpots],
            GameMode.COPS_N_ROBBERS => [ePlayerSpeed, eDevilVison, ePumbleVision, eShortTask],
            _ => [],
        };
        return [.. options.Select(QZGameSettingDetails.GetInstance().GetSettingDetailFor).OfType<QZGameSettingItem>()];
    }

    public static string GetMiniSettingChangedInfo() =>
        string.Join('\n', ViewOptionsForMiniView().Select(item => $"{ScriptLocalization.Get(item.SettingHdr)}: {GetSettingValueTextFor(item)}"));

    public static string GetSettingValueTextFor(QZGameSettingItem item) => GetSettingValueTextFor(item, GetMatchConfigValueFor(item.GameSettingOption));

    public static string GetSettingValueTextFor(QZGameSettingItem item, float value) => item.ValueType switch
    {
        GameSettingValueUpdateType.eToggle => ScriptLocalization.Get(value == 1 ? "ON" : "OFF"),
        GameSettingValueUpdateType.eDropDown => TextOf(value, item.DropDownValuesForSelectedMode, ""),
        GameSettingValueUpdateType.eRange => TextOf(value, null, item.ConcatText),
        _ => "",
    };

    /// <summary>The name at that index, or without names the number with its unit.</summary>
    public static string TextOf(float value, List<string>? names, string unit) =>
        names is null ? value.ToString("G7", CultureInfo.InvariantCulture) + unit : ScriptLocalization.Get(names.ElementAtOrDefault((int)value));
}
