namespace QZ_MiniTasks.TvRemote;

/// <summary>A key of the remote control.</summary>
public sealed class TVRemoteButton : Component
{
    [Field] Touch mRemoteButton = null!;
    [Field] Label? mButtonNumber;

    public void InitializeButton(int buttonNumber, Action<int> onRemoteBtnClicked)
    {
        if (mButtonNumber is not null) mButtonNumber.Text = $"{buttonNumber}";
        mRemoteButton.Tapped += () => onRemoteBtnClicked(buttonNumber);
    }
}
