/*
 * Keeps its toggles exclusive: Toggle.Set calls TurnOffOthers when one turns on, and the chain
 * ends there, since turning off doesn't call the group.
 */
namespace Engine;

/// <summary>Toggles of which only one can be on.</summary>
public class ToggleGroup : Component
{
    readonly List<Toggle> mToggles = [];

    public bool AllowNone { get; set; }

    public Toggle? Chosen => mToggles.Find(static toggle => toggle.IsOn);

    public void AllOff(bool silently = false)
    {
        // Loops over a copy, since a handler of Changed may make toggles join or leave.
        foreach (var toggle in mToggles.ToArray()) TurnOff(toggle, silently);
    }

    internal void Join(Toggle toggle)
    {
        mToggles.Add(toggle);
        // The newcomer wins over a toggle that was already on.
        if (toggle.IsOn) TurnOffOthers(toggle, silently: true);
    }

    internal void Leave(Toggle toggle) => mToggles.Remove(toggle);

    /// <summary>Turns off all toggles except this one, which is on.</summary>
    internal void TurnOffOthers(Toggle chosen, bool silently)
    {
        foreach (var toggle in mToggles.ToArray())
        {
            if (toggle != chosen) TurnOff(toggle, silently);
        }
    }

    static void TurnOff(Toggle toggle, bool silently)
    {
        if (silently) toggle.SetSilently(false);
        else toggle.IsOn = false;
    }
}
