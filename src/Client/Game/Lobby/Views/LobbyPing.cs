using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the latency to the room in milliseconds, with an icon for the signal strength.</summary>
public sealed class LobbyPing : Component
{
    [Field] Label pingTxt = null!;
    [Field] Image mPingIcon = null!;

    public void Show(int latency)
    {
        string number = latency < 1 ? "<1" : $"{latency}";
        pingTxt.Text = $"{number} {MILLISECOND}";
        int bars = latency switch { <= 80 => 4, <= 150 => 3, <= 500 => 2, _ => 1 };
        mPingIcon.Sprite = Content.Get<Sprite>($"signal_{bars}");
    }
}
