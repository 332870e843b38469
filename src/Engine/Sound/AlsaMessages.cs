using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Linux's sound library writes to the terminal by itself, many lines on a machine without a sound card.</summary>
internal static unsafe class AlsaMessages
{
    /// <summary>Drops the library's messages during the call, and only on this thread. SDL still reports the failure.</summary>
    public static T Without<T>(Func<T> call)
    {
        if (!OperatingSystem.IsLinux()
            || !NativeLibrary.TryLoad("libasound.so.2", out var library)
            || !NativeLibrary.TryGetExport(library, "snd_lib_error_set_local", out var address))
            return call();
        var setHandler = (delegate* unmanaged[Cdecl]<void*, void*>)address;
        var former = setHandler((delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void*, void>)&Drop);
        try { return call(); }
        finally { setHandler(former); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Drop(byte* file, int line, byte* function, int error, byte* format, void* arguments) { }
}
