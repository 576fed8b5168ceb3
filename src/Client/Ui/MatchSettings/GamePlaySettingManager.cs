using System.Globalization;
using Protocol.Rooms;
using static Protocol.Rooms.GameSettingOption;

namespace Client;

/// <summary>Lets screens read and change the settings of the room, and notifies them when these have changed.</summary>
public static class GamePlaySettingManager
{
    /// <summary>Called when the settings of the room may have changed.</summary>
    public static Action? OnGameConfigChanged;

    /// <summary>Called whenever a player has left the classic room, with the current host, who may be the same as before.</summary>
    public static Action<Player?>? OnHostChanged;

    /// <summary>Called when the host has switched the defaults on or off.</summary>
    public static Action<bool>? OnChangeOfSettingType;

    /// <summary>Called with true after a return to the defaults, otherwise with the option that the host has changed and its new value.</summary>
    public static Action<bool, GameSettingOption, float>? OnSettingValueChangedByHost;

    /// <summary>The settings of a classic room as its host edits them.</summary>
    public static GameSettings TemporaryGameSettings => HostChoices.Classic.Edited;

    static GameManager Game => GameManager.GetInstance();
    static HostChoices Choices => HostChoices.Current;

    public static bool IsOffered(GameSettingOption option) => QZGameSettingDetails.GetInstance().GetSettingDetailFor(option)?.AppliesTo(Choices.Mode) == true;

    /// <summary>Whether the player can change the option. Only the host of a private room can, after switching off the defaults.</summary>
    public static bool CanEdit(GameSettingOption option, bool isUsingDefaultSetting)
    {
        if (Game.IsPublic() || !Game.GameData.IsHost()) return false;
        // The switch for the defaults itself can always be changed.
        return option == eRecommendedSetting || !isUsingDefaultSetting;
    }

    public static float GetMatchConfigValueFor(GameSettingOption option) => Choices.Read(option);
    public static float? GetDefaultMatchConfigValueFor(GameSettingOption option) => Choices.ReadDefault(option);
    public static bool GetBooleanMatchConfigValueFor(GameSettingOption option) => Choices.Read(option) == 1;
    public static void SetMatchConfigValue(GameSettingOption option, float value, bool updatedBoolValue) => Choices.Write(option, value, updatedBoolValue);
    public static void SetTemporaryMatchConfigValue(GameSettingOption option, float value, bool updatedBoolValue) =>
        TemporaryGameSettings.Write(option, value, updatedBoolValue);

    /// <summary>Stores a change by the host and notifies the screens. Doesn't send it to the room yet.</summary>
    /// <param name="value">The new value of the option; 0 if it is a switch.</param>
    /// <param name="isOn">The new state of a switch; false for other options.</param>
    public static void ChangeByHost(GameSettingOption option, float value, bool isOn)
    {
        SetMatchConfigValue(option, value, isOn);
        float newValue = isOn ? 1 : value;
        OnSettingValueChangedByHost?.Invoke(false, option, newValue);
    }

    public static void SetServerEventListeners()
    {
        Game.RaiseEvent -= ListenToServerEvents;
        Game.RaiseEvent += ListenToServerEvents;
    }

    public static void ListenToServerEvents(string eventName, CoreEvent? gameEvent)
    {
        if (Game.GameData.Game is not { } room) return;
        if (gameEvent is PlayerLeftEvent) OnHostChanged?.Invoke(room.Players.Find(player => player.IsHost));
        if (gameEvent is not GameSettingsUpdatedEvent) return;
        Choices.TakeFromRoom();
        OnGameConfigChanged?.Invoke();
    }

    /// <summary>Sends the host's settings to the room.</summary>
    /// <param name="isDefault">True to return to the defaults first, and to notify the screens of that.</param>
    public static void OnSettingTypeChanged(bool isDefault)
    {
        if (isDefault) Choices.ResetToDefaults();
        Choices.Send();
        // After a return to the defaults, the option and the value have no meaning.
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
        GameSettingValueUpdateType.eToggle => value == 1 ? ScriptLocalization.Get("ON") : ScriptLocalization.Get("OFF"),
        GameSettingValueUpdateType.eDropDown => TextOf(value, item.DropDownValuesForSelectedMode, unit: ""),
        GameSettingValueUpdateType.eRange => TextOf(value, names: null, item.ConcatText),
        _ => "",
    };

    /// <summary>Text for a value: the name at that index or, if there are no names, the number with its unit.</summary>
    public static string TextOf(float value, List<string>? names, string unit) =>
        names is null ? value.ToString("G7", CultureInfo.InvariantCulture) + unit : ScriptLocalization.Get(names.ElementAtOrDefault((int)value));
}
