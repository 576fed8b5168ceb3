/*
 * Reports the number of one key to its callback, whether the key is tapped on the screen or typed
 * on a keyboard.
 */
using Client;

namespace QZ_MiniTasks.TvRemote;

/// <summary>A key of the remote control.</summary>
public sealed class TVRemoteButton : Component
{
    [Field] Touch mRemoteButton = null!;
    [Field] Label? mButtonNumber;

    Action<int>? OnRemoteBtnClicked;

    /// <summary>Digit on the key; -1 for the key that deletes a digit.</summary>
    int ButtonNumber;

    public void InitializeButton(int buttonNumber, Action<int> onRemoteBtnClicked)
    {
        ButtonNumber = buttonNumber;
        OnRemoteBtnClicked = onRemoteBtnClicked;
        if (mButtonNumber is not null) mButtonNumber.Text = $"{buttonNumber}";
        // Each call adds a handler, so initialize a button only once; after a second call, one tap
        // would count twice.
        mRemoteButton.Tapped += OnRemoteButtonPressed;
    }

    protected override void OnFrame()
    {
        // For example, 7 listens for "7" and -1 for "Backspace".
        var key = ButtonNumber < 0 ? "Backspace" : $"{ButtonNumber}";
        if (GameKeys.WasTyped(key)) OnRemoteButtonPressed();
    }

    void OnRemoteButtonPressed() => OnRemoteBtnClicked?.Invoke(ButtonNumber);
}
