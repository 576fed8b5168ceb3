using QZ_MiniTasks;

namespace JB_MiniTasks.FindObj;

/// <summary>Find the thing on the clipboard in all that mess.</summary>
public sealed class FOGameManager : QZMiniTaskBaseDetails
{
    static readonly Color sGreen = new(0, 1, 0);

    /// <summary>Its parts are the things to choose from.</summary>
    [Field] Node mObjects = null!;
    [Field] Image TargetImage = null!;
    [Field] HintBanner HintBGImage = null!;
    [Field] Sound TappedCorrect = null!, NegativeFeedback = null!;

    Node HighlightedObject = null!;
    bool isObjFound;

    protected override void OnCreated()
    {
        foreach (var thing in mObjects.Children) thing.Get<Touch>()!.Tapped += () => OnTapped(thing);
    }

    protected override void OnEnabled()
    {
        isObjFound = false;
        var things = mObjects.Children;
        foreach (var thing in things)
        {
            Tween.StopAll(thing);
            thing.Get<Image>()!.Color = Color.White;
        }
        HighlightedObject = things[App.Random.Next(things.Length)];
        TargetImage.Sprite = HighlightedObject.Get<Image>()!.Sprite;
        HintBGImage.Show("FIND_OBJECT", Color.White, 1, 1);
    }

    public void OnTapped(Node obj)
    {
        if (isObjFound) return;
        if (obj != HighlightedObject)
        {
            QZ_SoundManager.Instance.PlayAudioClip(NegativeFeedback);
            ShowInputFeedback(false, obj);
            ShowInputFeedback(true, HighlightedObject);
            HintBGImage.Show("FIND_THIS_OBJECT", Color.White, 0, 2);
            return;
        }
        isObjFound = true;
        Tween.StopAll(obj);
        QZ_SoundManager.Instance.PlayAudioClip(TappedCorrect);
        HintBGImage.Show("OBJECT_FOUND", sGreen, 0, 2);
        obj.Get<Image>()!.Color = Color.White;
        obj.Get<Image>()!.FadeTo(0, 1);
        Host.EndMiniTask(2);
    }
}
