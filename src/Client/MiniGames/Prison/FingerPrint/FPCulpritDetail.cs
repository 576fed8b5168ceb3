namespace JB_MiniTasks.FingerPrint;

/// <summary>What the police know about somebody.</summary>
public sealed class FPCulpritDetail
{
    public Sprite mIcon = null!;
    public string FirstName = "", LastName = "", Height = "", Weight = "", BloodType = "";
    [Term] public string Color = "", CrimeDesc = "";

    public string CulpritDesc =>
        string.Join('\n', FristLine, SecondLine, ThridLine, WeightDesc, ColorDesc, BloodTypeDesc + "\n", CrimeHdr, CrimeDescription);

    string FristLine => Head("PRISONER", " : ") + Bright(FirstName);
    string SecondLine => Bright(LastName);
    string ThridLine => Head("HEIGHT", " : ") + Bright(Height);
    string WeightDesc => $"{Head("WEIGHT", " :")} {Bright(Weight)}";
    string ColorDesc => $"{Head("FACE_COLOR", " :")} {Bright(" " + Texts.Find(Color))}";
    string BloodTypeDesc => Head("BLOOD_TYPE", " : ") + Bright(BloodType);
    static string CrimeHdr => Head("CRIME_HDR", " :");
    string CrimeDescription => Bright(Texts.Find(CrimeDesc));

    static string Head(string term, string colon) => $"<color=#87c9f5>{Texts.Find(term)}{colon}</color>";
    static string Bright(string? value) => $"<color=#e1e4f5>{value}</color>";
}
