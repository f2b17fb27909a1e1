/*
 * Takes a snapshot of the OpenGL state just before a draw call and replays it later with a
 * throwaway triangle, so that the driver compiles its code early. Read runs in the drawing context
 * and asks the driver for the framebuffer, switches, textures and vertex layout, with slow answers
 * kept in a Lore that is passed in each time. The result's Key tells whether an equal combination
 * was seen before. Draw then restores everything in a second context, where the caller should hold
 * Turn, since Draw doesn't take that lock itself. Draw doesn't touch the Lore, whose plain
 * dictionaries must not be used by two threads at once.
 */
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// The OpenGL state of a draw call (shader, blending, vertex layout and so on). The driver compiles a shader anew for each
/// such combination, so calls are repeated on another thread to have that done in advance.
/// </summary>
sealed unsafe class DrawState
{
    /// <summary>
    /// The format of one vertex attribute. Its text, with all these values, becomes part of Key, so
    /// a different stride or offset alone gives another key.
    /// </summary>
    readonly record struct Attribute(
        uint Place,
        int Size,
        VertexAttribPointerType Type,
        bool IsNormalised,
        uint Stride,
        nint Offset,
        uint Divisor
    );

    /// <summary>
    /// One texture attached to a framebuffer. Face is the cube side's texture target, or 0 if the
    /// texture isn't a cube map; Layer is 0 unless a later layer of an array is attached.
    /// </summary>
    public readonly record struct Attachment(
        FramebufferAttachment Where,
        uint Texture,
        int Level,
        int Layer,
        int Face
    );

    /// <summary>
    /// A texture unit that the program reads, with what is bound there. A Sampler of 0 means that
    /// the texture's own filter and wrap settings apply.
    /// </summary>
    readonly record struct Picture(int Unit, TextureTarget Target, uint Texture, uint Sampler);

    /// <summary>
    /// Records compare array members by reference, so two frames with the same contents are still
    /// unequal. As a dictionary key in Draw this works because Lore.Frames hands out the same
    /// instance for the same framebuffer.
    /// </summary>
    public sealed record Frame(Attachment[] Parts, GLEnum[] Buffers, string Kind);

    /// <summary>
    /// isOn holds the answers in this order, and Draw goes through both arrays with one index.
    /// </summary>
    static readonly EnableCap[] switches =
    [
        EnableCap.Blend,
        EnableCap.DepthTest,
        EnableCap.CullFace,
        EnableCap.PolygonOffsetFill,
        EnableCap.Dither,
        EnableCap.Multisample,
        EnableCap.StencilTest,
    ];

    /// <summary>
    /// Draw picks the answers out of set by their position here, for example set[5] for DepthFunc.
    /// Append new entries at the end, or adjust the indices in Draw.
    /// </summary>
    static readonly GetPName[] values =
    [
        GetPName.BlendSrcRgb,
        GetPName.BlendDstRgb,
        GetPName.BlendSrcAlpha,
        GetPName.BlendDstAlpha,
        GetPName.BlendEquationRgb,
        GetPName.DepthFunc,
        GetPName.DepthWritemask,
        GetPName.StencilFunc,
        GetPName.StencilPassDepthPass,
    ];

    /// <summary>
    /// Number of vertex attribute places that are examined, from 0 to 7. One at a higher place
    /// would be missing from both the key and the replay.
    /// </summary>
    const uint Attributes = 8;

    /// <summary>
    /// Cached facts about the graphics driver's shader programs, textures and framebuffers. Asking the driver takes long, so
    /// each fact is only read once.
    /// </summary>
    public sealed class Lore
    {
        /// <summary>
        /// By framebuffer name. Entries aren't refreshed, so a framebuffer must keep its
        /// attachments and draw buffers once it has been read.
        /// </summary>
        internal readonly Dictionary<uint, Frame> Frames = [];
        /// <summary>
        /// By program name. The units are read once too, so a program's sampler uniforms must keep
        /// their values.
        /// </summary>
        internal readonly Dictionary<uint, (int Unit, TextureTarget Target)[]> Samplers = [];
        /// <summary>
        /// By texture name, the text from Describe. Later changes to a texture's size, filter or
        /// wrapping don't reach it.
        /// </summary>
        internal readonly Dictionary<uint, string> Textures = [];
        /// <summary>
        /// One lock for each program, handed to all draw states that use it, so that their Turn is
        /// the same object.
        /// </summary>
        internal readonly Dictionary<uint, Lock> Programs = [];
    }

    readonly uint program;
    readonly Frame frame;
    readonly bool[] isOn;
    readonly int[] set;
    readonly Picture[] pictures;
    /// <summary>
    /// The buffer is kept apart from the layout because only the layout goes into Key: two meshes
    /// with the same format share compiled code.
    /// </summary>
    readonly (Attribute Layout, uint Buffer)[] attributes;
    /// <summary>
    /// The uniform buffer at binding point 0. It is restored for the replay but isn't part of Key.
    /// </summary>
    readonly uint numbers;
    /// <summary>
    /// Whether a query for visible samples was running. It is part of Key, and Draw runs a query of
    /// its own in that case.
    /// </summary>
    readonly bool isCounted;

    /// <summary>
    /// A lock for the draw call's shader program. Hold it while drawing with that program, because some drivers fail if two
    /// OpenGL contexts compile the same shader at the same time.
    /// </summary>
    public Lock Turn { get; }

    /// <summary>
    /// Identifies the code that the driver compiles for the draw call. Draw calls with equal keys share that code, so only
    /// one of them must be prepared.
    /// </summary>
    public string Key { get; }

    /// <summary>Reads the OpenGL state for the draw call that comes next; null if there is nothing to compile for it.</summary>
    public static DrawState? Read(GL gl, Lore lore)
    {
        // Framebuffer 0 is the window's own, which has no textures to attach again in another
        // context; program 0 means that no shader is in use.
        uint frame = (uint)gl.GetInteger(GetPName.DrawFramebufferBinding);
        uint program = (uint)gl.GetInteger(GetPName.CurrentProgram);
        return frame == 0 || program == 0 ? null : new DrawState(gl, lore, program, frame);
    }

    /// <summary>
    /// The state to be recorded must still be bound, as everything here is read from the current
    /// context.
    /// </summary>
    DrawState(GL gl, Lore lore, uint program, uint target)
    {
        this.program = program;
        if (!lore.Programs.TryGetValue(program, out Lock? turn))
            lore.Programs[program] = turn = new Lock();
        Turn = turn;
        if (!lore.Frames.TryGetValue(target, out Frame? known))
            lore.Frames[target] = known = ReadFrame(gl);
        frame = known;
        isOn = [.. switches.Select(gl.IsEnabled)];
        set = [.. values.Select(v => gl.GetInteger(v))];
        // This must come before Key is put together, because it enters the descriptions of new
        // textures into lore.Textures.
        pictures = ReadPictures(gl, lore, program);
        attributes = ReadAttributes(gl);
        gl.GetInteger(GetPName.UniformBufferBinding, 0, out int block);
        numbers = (uint)block;
        gl.GetQuery(QueryTarget.AnySamplesPassed, QueryParameterName.CurrentQuery, out int query);
        isCounted = query != 0;
        // Names of textures, buffers and framebuffers are left out, and their formats stand in for
        // them. Two cars with different paint textures of the same format and settings thus get
        // one key, while switching off blending gives another. A unit without a texture adds no
        // description.
        Key = string.Join(
            ' ',
            [
                program,
                isCounted,
                frame.Kind,
                .. isOn,
                .. set,
                .. pictures.Select(p =>
                    $"{p.Unit}{p.Sampler}{lore.Textures.GetValueOrDefault(p.Texture)}"
                ),
                .. attributes.Select(a => a.Layout),
            ]
        );
    }

    /// <summary>
    /// Reads the framebuffer that is bound for drawing. The local Add fills both the list of parts
    /// and the text of their formats.
    /// </summary>
    static Frame ReadFrame(GL gl)
    {
        List<Attachment> parts = [];
        List<GLEnum> buffers = [];
        string kind = "";
        for (int i = 0; i < 4; i++)
        {
            Add(FramebufferAttachment.ColorAttachment0 + i);
            // All four entries are kept, including those that are switched off, so that MakeFrame
            // can pass on the same list.
            buffers.Add((GLEnum)gl.GetInteger((GetPName)((int)GLEnum.DrawBuffer0 + i)));
        }
        Add(FramebufferAttachment.DepthAttachment);
        Add(FramebufferAttachment.StencilAttachment);
        return new Frame([.. parts], [.. buffers], kind);

        void Add(FramebufferAttachment where)
        {
            // An empty attachment point has no level, layer or face to ask for, so it is skipped.
            // Renderbuffers are skipped as well.
            if (Of(where, FramebufferAttachmentParameterName.ObjectType) != (int)GLEnum.Texture)
                return;
            parts.Add(
                new(
                    where,
                    (uint)Of(where, FramebufferAttachmentParameterName.ObjectName),
                    Of(where, FramebufferAttachmentParameterName.TextureLevel),
                    Of(where, FramebufferAttachmentParameterName.TextureLayer),
                    Of(where, FramebufferAttachmentParameterName.TextureCubeMapFace)
                )
            );
            // Only the format counts, not the texture or its size: an RGBA8 texture adds 8 and 8
            // for red and blue, an RGBA16F one 16 and 16. Framebuffers of different sizes can
            // therefore share a key.
            kind +=
                $"{where} {Of(where, FramebufferAttachmentParameterName.ComponentType)} {Of(where, FramebufferAttachmentParameterName.RedSize)} {Of(where, FramebufferAttachmentParameterName.BlueSize)} ";
        }

        int Of(FramebufferAttachment where, FramebufferAttachmentParameterName what)
        {
            gl.GetFramebufferAttachmentParameter(
                FramebufferTarget.DrawFramebuffer,
                where,
                what,
                out int value
            );
            return value;
        }
    }

    /// <summary>Reads which textures the shader program uses.</summary>
    static Picture[] ReadPictures(GL gl, Lore lore, uint program)
    {
        if (!lore.Samplers.TryGetValue(program, out (int Unit, TextureTarget Target)[]? samplers))
            lore.Samplers[program] = samplers = ReadSamplers(gl, program);
        // Bindings can only be asked for the active unit, so the loop switches units. The old one
        // is restored at the end, because the real draw call is still to come and must find its
        // state unchanged.
        int active = gl.GetInteger(GetPName.ActiveTexture);
        List<Picture> found = [];
        foreach ((int unit, TextureTarget target) in samplers)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            GetPName binding = target switch
            {
                TextureTarget.Texture2DArray => GetPName.TextureBinding2DArray,
                TextureTarget.TextureCubeMap => GetPName.TextureBindingCubeMap,
                TextureTarget.TextureBuffer => GetPName.TextureBindingBuffer,
                _ => GetPName.TextureBinding2D,
            };
            uint texture = (uint)gl.GetInteger(binding);
            // Describe reads the texture bound to the active unit, so it must run while this unit
            // is selected. Texture 0 means that nothing is bound.
            if (texture != 0 && !lore.Textures.ContainsKey(texture))
                lore.Textures[texture] = Describe(gl, target);
            found.Add(
                new(unit, target, texture, (uint)gl.GetInteger((GetPName)GLEnum.SamplerBinding))
            );
        }
        gl.ActiveTexture((TextureUnit)active);
        return [.. found];
    }

    /// <summary>
    /// Goes through the program's active uniforms and keeps those that are samplers of a listed
    /// type; numbers, vectors and matrices give null and are skipped. A sampler uniform's value is
    /// the texture unit it reads.
    /// </summary>
    static (int, TextureTarget)[] ReadSamplers(GL gl, uint program)
    {
        List<(int, TextureTarget)> found = [];
        gl.GetProgram(program, ProgramPropertyARB.ActiveUniforms, out int count);
        for (uint i = 0; i < count; i++)
        {
            string name = gl.GetActiveUniform(program, i, out _, out UniformType type);
            TextureTarget? target = (GLEnum)type switch
            {
                GLEnum.Sampler2D or GLEnum.Sampler2DShadow => TextureTarget.Texture2D,
                GLEnum.Sampler2DArray or GLEnum.Sampler2DArrayShadow =>
                    TextureTarget.Texture2DArray,
                GLEnum.SamplerCube => TextureTarget.TextureCubeMap,
                GLEnum.SamplerBuffer => TextureTarget.TextureBuffer,
                _ => null,
            };
            if (target is null)
                continue;
            gl.GetUniform(program, gl.GetUniformLocation(program, name), out int unit);
            found.Add((unit, target.Value));
        }
        return [.. found];
    }

    /// <summary>Describes those properties of the bound texture on which the driver's compiled code depends.</summary>
    static string Describe(GL gl, TextureTarget target)
    {
        // Buffer textures have no filter or wrapping, and asking for them would be an OpenGL
        // error.
        if (target == TextureTarget.TextureBuffer)
            return "numbers";
        // Size and format belong to a single side of a cube map, so the first one is asked for all
        // six. Filter and wrapping belong to the whole texture and are asked with target itself.
        TextureTarget side =
            target == TextureTarget.TextureCubeMap ? TextureTarget.TextureCubeMapPositiveX : target;
        gl.GetTexLevelParameter(side, 0, GetTextureParameter.TextureInternalFormat, out int format);
        gl.GetTexLevelParameter(side, 0, GetTextureParameter.TextureWidth, out int width);
        gl.GetTexLevelParameter(side, 0, GetTextureParameter.TextureHeight, out int height);
        // Level 1 has a width of 0 if it doesn't exist, so this tells whether the texture has
        // smaller mipmap levels.
        gl.GetTexLevelParameter(side, 1, GetTextureParameter.TextureWidth, out int half);
        gl.GetTexParameter(target, GetTextureParameter.TextureMinFilter, out int far);
        gl.GetTexParameter(target, GetTextureParameter.TextureMagFilter, out int near);
        gl.GetTexParameter(target, GetTextureParameter.TextureWrapS, out int across);
        gl.GetTexParameter(target, GetTextureParameter.TextureWrapT, out int down);
        return $" {format} {IsPower(width)} {IsPower(height)} {half > 0} {far} {near} {across} {down}";

        // A power of two shares no bit with the number below it: 128 & 127 is 0, but 120 & 119 is
        // 112.
        static bool IsPower(int size) => (size & (size - 1)) == 0;
    }

    /// <summary>
    /// Reads the layout from the vertex array that is bound now. Places that aren't enabled are
    /// left out.
    /// </summary>
    static (Attribute, uint)[] ReadAttributes(GL gl)
    {
        List<(Attribute, uint)> found = [];
        for (uint i = 0; i < Attributes; i++)
        {
            if (Of(i, VertexAttribPropertyARB.VertexAttribArrayEnabled) == 0)
                continue;
            void* offset;
            // With a vertex buffer bound, this pointer is really an offset in bytes from the
            // buffer's start.
            gl.GetVertexAttribPointer(
                i,
                (VertexAttribPointerPropertyARB)GLEnum.VertexAttribArrayPointer,
                &offset
            );
            found.Add(
                (
                    new(
                        i,
                        Of(i, VertexAttribPropertyARB.VertexAttribArraySize),
                        (VertexAttribPointerType)Of(
                            i,
                            VertexAttribPropertyARB.VertexAttribArrayType
                        ),
                        Of(i, VertexAttribPropertyARB.VertexAttribArrayNormalized) != 0,
                        (uint)Of(i, VertexAttribPropertyARB.VertexAttribArrayStride),
                        (nint)offset,
                        (uint)Of(i, VertexAttribPropertyARB.VertexAttribArrayDivisor)
                    ),
                    (uint)Of(i, VertexAttribPropertyARB.VertexAttribArrayBufferBinding)
                )
            );
        }
        return [.. found];

        int Of(uint place, VertexAttribPropertyARB what)
        {
            gl.GetVertexAttrib(place, what, out int value);
            return value;
        }
    }

    /// <summary>
    /// Draws an invisible triangle with this state in another OpenGL context that shares its objects with the first. This
    /// makes the driver compile the code.
    /// </summary>
    public void Draw(GL gl, Dictionary<Frame, uint> frames)
    {
        // Framebuffers aren't shared between contexts, unlike textures, buffers and programs, so
        // each is rebuilt once here. The dictionary must therefore belong to the context of gl.
        if (!frames.TryGetValue(frame, out uint target))
            frames[frame] = target = MakeFrame(gl);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.UseProgram(program);
        // Switches that were off must be turned off explicitly, since an earlier replay in this
        // context may have left them on.
        for (int i = 0; i < switches.Length; i++)
            if (isOn[i])
                gl.Enable(switches[i]);
            else
                gl.Disable(switches[i]);
        // The indices into set follow the order of values.
        gl.BlendFuncSeparate(
            (BlendingFactor)set[0],
            (BlendingFactor)set[1],
            (BlendingFactor)set[2],
            (BlendingFactor)set[3]
        );
        gl.BlendEquation((BlendEquationModeEXT)set[4]);
        gl.DepthFunc((DepthFunction)set[5]);
        gl.DepthMask(set[6] != 0);
        gl.StencilFunc((StencilFunction)set[7], 0, 0xFF);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, (StencilOp)set[8]);
        foreach (Picture picture in pictures)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + picture.Unit);
            gl.BindTexture(picture.Target, picture.Texture);
            gl.BindSampler((uint)picture.Unit, picture.Sampler);
        }
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, numbers);
        // Always use a new vertex array. Some drivers treat an array that changes often differently, and would compile other
        // code for it.
        uint array = gl.GenVertexArray();
        gl.BindVertexArray(array);
        foreach ((Attribute a, uint buffer) in attributes)
        {
            // VertexAttribPointer takes its buffer from the current binding, so the buffer must be
            // bound first.
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
            gl.EnableVertexAttribArray(a.Place);
            gl.VertexAttribPointer(
                a.Place,
                a.Size,
                a.Type,
                a.IsNormalised,
                a.Stride,
                (void*)a.Offset
            );
            gl.VertexAttribDivisor(a.Place, a.Divisor);
        }
        uint query = isCounted ? gl.GenQuery() : 0;
        if (isCounted)
            gl.BeginQuery(QueryTarget.AnySamplesPassed, query);
        // Three corners are enough, because the driver needs a draw call with this state, not the
        // real mesh.
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        if (isCounted)
            gl.EndQuery(QueryTarget.AnySamplesPassed);
        gl.DeleteVertexArray(array);
    }

    /// <summary>
    /// Builds the recorded framebuffer anew from the same shared textures, and leaves it bound.
    /// </summary>
    uint MakeFrame(GL gl)
    {
        uint made = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, made);
        // A cube side is attached through its own target: the third side, for example, has
        // TextureCubeMapPositiveX + 2 as its Face. A later layer of an array needs the call that
        // takes a layer number.
        foreach (Attachment a in frame.Parts)
            if (a.Face != 0)
                gl.FramebufferTexture2D(
                    FramebufferTarget.Framebuffer,
                    a.Where,
                    (TextureTarget)a.Face,
                    a.Texture,
                    a.Level
                );
            else if (a.Layer != 0)
                gl.FramebufferTextureLayer(
                    FramebufferTarget.Framebuffer,
                    a.Where,
                    a.Texture,
                    a.Level,
                    a.Layer
                );
            else
                gl.FramebufferTexture(FramebufferTarget.Framebuffer, a.Where, a.Texture, a.Level);
        // A new framebuffer writes to its first colour attachment only, so the recorded list is
        // needed for shaders with several outputs.
        gl.DrawBuffers(frame.Buffers);
        return made;
    }
}
