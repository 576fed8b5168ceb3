using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Checkout screen of the pretend store: shows the product, its price and the remaining pocket money.</summary>
public sealed class PretendStoreSheet : PopUp
{
    const float kReceiptTime = 0.35f, kNoteTime = 0.45f, kPauseAfterNote = 0.35f, kShakeStrength = 8;
    const float kCentsPerDollar = 100;

    [Field] Label mProduct = null!;
    [Field] Image mPicture = null!;
    [Field] Image mCoin = null!;
    [Field] Label mAmount = null!;
    [Field] Label mPrice = null!;
    [Field] Label mAfterName = null!;
    [Field] Label mAfter = null!;
    [Field] Label mMoney = null!;
    [Field] Label mRefill = null!;
    [Field] Label mWords = null!;
    [Field] Node mReceipt = null!;
    [Field] Node mTill = null!;
    [Field] Node mPig = null!;
    [Field] Node mNote = null!;
    [Field] Node mLoader = null!;
    [Field] Button mBuy = null!;
    [Field] Button mCancel = null!;

    PretendSale? sale;
    bool isPaying;

    /// <summary>Opens the screen after closing the loading screen. Returns the result of the payment, or a cancelled purchase.</summary>
    public static Task<PurchaseResponse> Ask(PretendSale sale)
    {
        UIManager.Instance.PopLoadingScreen();
        UIManager.Instance.QueuePush(ScreenId.PretendStoreSheetId, new() { ["sale"] = sale });
        return sale.Answer.Task;
    }

    public override void OnSetup()
    {
        mCancel.WhenPressed(AudioClipHandler.ClickBack, Cancel);
        mBuy.WhenPressed(AudioClipHandler.ClickBuy, () => Buy().Forget());
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet("sale", out sale) && sale is not null) Show(sale);
    }

    public override void OnPop() => PopFinished();

    /// <summary>If something else closes the screen before the player pays, cancels the purchase, so that the caller gets a result.</summary>
    protected override void OnDestroyed()
    {
        if (!isPaying) sale?.Cancel();
    }

    void Show(PretendSale shown)
    {
        mProduct.Text = ScriptLocalization.Get(shown.Name).ToUpperInvariant();
        mPicture.Sprite = Content.Get<Sprite>(shown.Picture);
        mCoin.Node.Active = mAmount.Node.Active = shown.Amount > 0;
        mAmount.Text = shown.Amount.ToString("N0", CultureInfo.InvariantCulture);
        // Without an amount beside it, the picture is centred.
        if (shown.Amount == 0) mPicture.Rect.Position = mPicture.Rect.Position with { X = (mReceipt.Rect!.Size.X - mPicture.Rect.Size.X) / 2 };
        mPrice.Text = Dollars(shown.Cents);
        mMoney.Text = Dollars(shown.Money);
        var refillsIn = TimeSpan.FromSeconds(shown.RefillTime - VLSDKManager.ServerTimestamp);
        mRefill.Text = ScriptLocalization.Format("{0} more in {1}", Dollars(shown.RefillCents), Util.GetTimeDurationString(refillsIn, requiredSectionCount: 2));
        if (shown.Money >= shown.Cents)
        {
            mAfterName.Text = ScriptLocalization.Get("Pocket money afterwards");
            mAfter.Text = Dollars(shown.Money - shown.Cents);
            mWords.Text = ScriptLocalization.Get("The moustache is pretend, too.");
            mBuy.Interactable = true;
        }
        else
        {
            mAfterName.Text = ScriptLocalization.Get("You are short by");
            mAfter.Text = Dollars(shown.Cents - shown.Money);
            mAfter.Color = mPrice.Color;
            mWords.Text = ScriptLocalization.Get("Come back with more, big spender.");
            mBuy.Interactable = false;
            mBuy.Style = "off";
            mPig.Shake(kShakeStrength, kReceiptTime, swings: 3, randomness: 0);
        }
        mReceipt.Scale = new(1, 0);
        mReceipt.ScaleTo(1, 1, kReceiptTime).With(Ease.OutBack).OnStart(() => QZ_SoundManager.Instance.PlayAudioClip("Cash_Pick"));
    }

    async Task Buy()
    {
        if (isPaying || sale?.Pay is not { } pay) return;
        isPaying = true;
        mBuy.Interactable = false;
        mCancel.Interactable = false;
        mLoader.Active = true;
        // With an empty text, the button would still show its own term, BUY.
        mBuy.Text = " ";
        // If the payment throws, the caller gets this response, which isn't a success.
        PurchaseResponse response = default;
        try
        {
            response = await pay();
            if (this.IsAlive() && response.IsSuccess) await Celebrate(sale);
        }
        finally
        {
            if (this.IsAlive()) UIManager.Instance.CloseScreen(id);
            sale.Answer.TrySetResult(response);
        }
    }

    /// <summary>Animates the payment: a banknote flies from the piggy bank into the till while the balance counts down.</summary>
    async Task Celebrate(PretendSale paid)
    {
        mLoader.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip("Cash_Bag");
        mNote.Active = true;
        mNote.WorldPosition = mPig.WorldPosition;
        var till = mTill.WorldPosition;
        mNote.FlyTo(till.X, till.Y, kNoteTime).With(Ease.InOutQuad).OnEnd(() => mNote.Active = false);
        Tween.Value(this, paid.Money, paid.Money - paid.Cents, kNoteTime, cents => mMoney.Text = Dollars((int)MathF.Round(cents)));
        await Clock.Delay(kNoteTime + kPauseAfterNote, Gone);
    }

    void Cancel()
    {
        if (isPaying) return;
        UIManager.Instance.CloseScreen(id);
        sale?.Cancel();
    }

    static string Dollars(int cents) => string.Create(CultureInfo.InvariantCulture, $"${cents / kCentsPerDollar:0.00}");
}
