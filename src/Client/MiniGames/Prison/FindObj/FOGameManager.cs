/*
 * Each time it is enabled, picks one child of mObjects at random and shows its sprite as the
 * target. Tap handlers are attached once, in OnCreated, while OnEnabled resets the colours and the
 * found flag for a new round. A wrong tap only gives feedback and leaves the round open; the right
 * one closes it and ends the mini-game.
 */
using QZ_MiniTasks;

namespace JB_MiniTasks.FindObj;

/// <summary>Mini-game that shows an object on a clipboard. The player has to find it among many others.</summary>
public sealed class FOGameManager : QZMiniTaskBaseDetails
{
    static readonly Color sGreen = new(0, 1, 0);

    /// <summary>Parent of the objects to choose from.</summary>
    [Field] Node mObjects = null!;
    [Field] Image TargetImage = null!;
    [Field] HintBanner HintBGImage = null!;
    [Field] Sound TappedCorrect = null!, NegativeFeedback = null!;

    Node HighlightedObject = null!;
    bool isObjFound;

    protected override void OnCreated()
    {
        foreach (var item in mObjects.Children) item.Get<Touch>()!.Tapped += () => OnTapped(item);
    }

    protected override void OnEnabled()
    {
        isObjFound = false;
        var objects = mObjects.Children;
        foreach (var item in objects)
        {
            // The fade of an object found earlier could still be running and would overwrite the
            // colour set next.
            Tween.StopAll(item);
            item.Get<Image>()!.Color = Color.White;
        }
        HighlightedObject = objects[App.Random.Next(objects.Length)];
        TargetImage.Sprite = HighlightedObject.Get<Image>()!.Sprite;
        HintBGImage.Show("FIND_OBJECT", Color.White, delay: 1, duration: 1);
    }

    public void OnTapped(Node obj)
    {
        // Taps during the two seconds before the mini-game closes must not end it again.
        if (isObjFound) return;
        if (obj != HighlightedObject)
        {
            QZ_SoundManager.Instance.PlayAudioClip(NegativeFeedback);
            ShowInputFeedback(isPositive: false, obj);
            // Lets the right object pulse, to help the player.
            ShowInputFeedback(isPositive: true, HighlightedObject);
            HintBGImage.Show("FIND_THIS_OBJECT", Color.White, delay: 0, duration: 2);
            return;
        }
        isObjFound = true;
        // Pulses from earlier wrong taps must not compete with the fade-out below.
        Tween.StopAll(obj);
        QZ_SoundManager.Instance.PlayAudioClip(TappedCorrect);
        HintBGImage.Show("OBJECT_FOUND", sGreen, delay: 0, duration: 2);
        obj.Get<Image>()!.Color = Color.White;
        obj.Get<Image>()!.FadeTo(0, time: 1);
        Host.EndMiniTask(delay: 2);
    }
}
