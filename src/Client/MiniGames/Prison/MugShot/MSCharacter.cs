using QZ_MiniTasks;

namespace JB_MiniTasks.MugShot;

/// <summary>An outfit of hat, suit and prop. At each stage one of the three lies in the tray.</summary>
public sealed class MSCharacter : DraggableItem
{
    [Field] int HatID;
    [Field] string HatName = "";

    /// <summary>Images of hat, suit and prop: in the tray, and while the player drags them.</summary>
    [Field] List<Node> mNormalImages = [], mDraggedImages = [];
    /// <summary>Names of three skins for the figure: with this character's hat, suit and prop.</summary>
    [Field] List<string> mAnimNames = [];

    MSGameManager mGame = null!;
    GameStage mStage;
    bool mIsRefused;

    public int Id => HatID;
    public string Name => HatName;
    public bool IsFittedInPlace { get; private set; }

    protected override bool CanDrag => !IsFittedInPlace;

    public void SetDraggableImages(MSGameManager game, GameStage stage)
    {
        mGame = game;
        mStage = stage;
        IsFittedInPlace = false;
        SetHatImage(isInOriginalPos: true);
    }

    public string ClothesFor(GameStage stage) => mAnimNames[(int)stage];

    /// <summary>Removes the part from the tray, since the figure wears it now.</summary>
    public void Fit()
    {
        IsFittedInPlace = true;
        DisableImageOnCorrectPlacement();
    }

    void DisableImageOnCorrectPlacement()
    {
        foreach (var image in mNormalImages.Concat(mDraggedImages)) image.Active = false;
    }

    /// <summary>Marks the part as wrong, so that it shakes in the tray.</summary>
    public void Refuse() => mIsRefused = true;

    protected override void PickedUp()
    {
        mIsRefused = false;
        SetHatImage(isInOriginalPos: false);
        // Draws the part above its neighbours.
        Node.Parent!.Index = int.MaxValue;
        mGame.StopTutorial();
    }

    protected override void Released(Pointer p)
    {
        // By now, a drop on the figure has called Fit or Refuse, unless the figure needs no part at the moment.
        if (!IsFittedInPlace)
        {
            Host.PlayWrongInputSoundClip();
            SetHatImage(isInOriginalPos: true);
        }
        // A part that fits moves back as well. Nobody sees that, since Fit has hidden it.
        var back = GoBack();
        if (mIsRefused) back.OnEnd(() => mGame.ShowInputFeedback(isPositive: false, Node));
    }

    /// <summary>A tap puts the part on, as dragging does.</summary>
    protected override void OnPointerClick(Pointer p)
    {
        if (!CanDrag) return;
        mIsRefused = false;
        mGame.StopTutorial();
        // Like a drop, this calls Fit or Refuse.
        mGame.Node.GetBelow<MSHatDropArea>()!.Put(this);
        if (!mIsRefused) return;
        Host.PlayWrongInputSoundClip();
        mGame.ShowInputFeedback(isPositive: false, Node);
    }

    /// <summary>Shows the image of the current part, which can also be the suit or the prop, and hides the others.</summary>
    void SetHatImage(bool isInOriginalPos)
    {
        for (var i = 0; i < mNormalImages.Count; i++)
        {
            var isCurrentPart = i == (int)mStage;
            mNormalImages[i].Active = isCurrentPart && isInOriginalPos;
            mDraggedImages[i].Active = isCurrentPart && !isInOriginalPos;
        }
    }
}
