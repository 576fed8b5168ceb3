using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The system's Opus library, which encodes and decodes speech. Without it, slower managed code does the same.</summary>
static unsafe class OpusLibrary
{
    /// <summary>Requests to <c>opus_encoder_ctl</c>.</summary>
    const int SetBitRate = 4002, SetComplexity = 4010;

    static readonly nint library = SpeechLibraries.Find("libopus.so.0", "opus.dll", "libopus-0.dll");

    /// <summary>Takes the sample rate, the number of channels, the kind of sound and where to store an error code.</summary>
    public static readonly delegate* unmanaged[Cdecl]<int, int, int, int*, nint> CreateEncoder =
        (delegate* unmanaged[Cdecl]<int, int, int, int*, nint>)SpeechLibraries.Export(library, "opus_encoder_create");

    /// <summary>Takes the encoder, the samples and their number, the packet and its size. Returns the length of the data, or a negative error code.</summary>
    public static readonly delegate* unmanaged[Cdecl]<nint, float*, int, byte*, int, int> Encode =
        (delegate* unmanaged[Cdecl]<nint, float*, int, byte*, int, int>)SpeechLibraries.Export(library, "opus_encode_float");
    public static readonly delegate* unmanaged[Cdecl]<nint, void> DestroyEncoder =
        (delegate* unmanaged[Cdecl]<nint, void>)SpeechLibraries.Export(library, "opus_encoder_destroy");

    /// <summary>Takes the sample rate, the number of channels and where to store an error code.</summary>
    public static readonly delegate* unmanaged[Cdecl]<int, int, int*, nint> CreateDecoder =
        (delegate* unmanaged[Cdecl]<int, int, int*, nint>)SpeechLibraries.Export(library, "opus_decoder_create");

    /// <summary>
    /// Takes the decoder, the packet and its length, the space for samples and its size, and 1 to correct errors. Returns the number of samples, or a
    /// negative error code.
    /// </summary>
    public static readonly delegate* unmanaged[Cdecl]<nint, byte*, int, float*, int, int, int> Decode =
        (delegate* unmanaged[Cdecl]<nint, byte*, int, float*, int, int, int>)SpeechLibraries.Export(library, "opus_decode_float");
    public static readonly delegate* unmanaged[Cdecl]<nint, void> DestroyDecoder =
        (delegate* unmanaged[Cdecl]<nint, void>)SpeechLibraries.Export(library, "opus_decoder_destroy");
    static readonly delegate* unmanaged[Cdecl]<nint, int, int, int> control =
        (delegate* unmanaged[Cdecl]<nint, int, int, int>)SpeechLibraries.Export(library, "opus_encoder_ctl");

    public static bool IsThere => library != 0;

    public static void Set(nint encoder, int bitRate, int complexity)
    {
        control(encoder, SetBitRate, bitRate);
        control(encoder, SetComplexity, complexity);
    }
}
