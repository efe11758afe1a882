#pragma once

// The files in a form that httplib received: its versions keep them in different places.
const auto& FormFiles(const auto& request) {
    if constexpr (requires { request.form; })
        return request.form.files;
    else
        return request.files;
}
