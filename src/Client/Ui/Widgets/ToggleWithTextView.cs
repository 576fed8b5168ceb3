/*
 * Forwards toggle changes to the callback given in Init. The single subscription made on creation
 * reads the fields at the time of the change, so repeated Init calls replace index and callback
 * without adding handlers.
 */
namespace Client;

/// <summary>A checkbox with a text. Reports changes together with its index.</summary>
public sealed class ToggleWithTextView : Component
{
    [Field] Toggle m_toggle = null!;
    [Field] Label m_toggleText = null!;

    int toggleIndex;
    Action<int, bool>? toggleSelected;

    protected override void OnCreated() => m_toggle.Changed += isOn => toggleSelected?.Invoke(toggleIndex, isOn);

    public void Init(InitArgs initArgs)
    {
        toggleIndex = initArgs.toggleIndex;
        toggleSelected = initArgs.toggleSelected;
        m_toggle.SetSilently(initArgs.isOn);
        m_toggleText.Text = initArgs.text;
    }

    public readonly record struct InitArgs(string text, int toggleIndex, Action<int, bool> toggleSelected, bool isOn = false);
}
