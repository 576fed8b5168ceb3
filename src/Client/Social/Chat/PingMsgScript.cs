using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the ping of a squad member for a few seconds.</summary>
public sealed class PingMsgScript : Component
{
    const float kVisibleTime = 5, kFadeTime = 0.5f;

    [Field] FadeGroup canvasGroup = null!;
    [Field] Label textsg = null!;
    [Field] Image imgIcon = null!;

    /// <param name="invokeAction">Called when the ping has faded out, but not if another one has replaced it.</param>
    public void SetPingMsg(string sMsg, Sprite? sprite, Action invokeAction, string sColor)
    {
        textsg.Text = Label.Escape(ScriptLocalization.Get(sMsg));
        textsg.Color = Color.Parse(sColor) ?? Color.White;
        canvasGroup.Alpha = 1;
        imgIcon.Sprite = sprite;
        bool isAlarm = sprite?.Name is "ping_help" or "ping_enemy";
        QZ_SoundManager.Instance.PlayBeside(isAlarm ? "Ping_Alarm" : "Ping_Normal");
        Tween.StopAll(canvasGroup.Node);
        canvasGroup.FadeTo(0, kFadeTime).After(kVisibleTime).OnEnd(invokeAction);
    }
}
